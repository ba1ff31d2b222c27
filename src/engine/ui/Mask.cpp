#include "engine/ui/Mask.h"

#include "engine/picture/DrawingWalk.h"
#include "engine/ui/Image.h"

COMPONENT(Mask, Component) { FIELDS(byShape); }

void Mask::Appear(engine::DrawingWalk& walk) {
  const Ref<Image> image = byShape ? gameObject->Get<Image>() : nullptr;
  if (image) {
    walk.MaskBelow(image->ShownRect(), image->ShownSprite());
  } else {
    walk.MaskBelow(gameObject->OwnRect());
  }
}
