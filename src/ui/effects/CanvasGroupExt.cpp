/*
 * Switches the graphics below an object between grey and normal, and blocks touches for as long as
 * they are grey. Passing true greys out.
 */
#include "ui/effects/CanvasGroupExt.h"

#include "engine/picture/Picture.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

COMPONENT(CanvasGroupExt, Component) {
  FIELDS(grayoutMat, textUpdate);
  OPERATIONS(DisableCanvas);
}

void CanvasGroupExt::DisableCanvas(bool enable) {
  if (!canvasGroup) canvasGroup = gameObject->Get<CanvasGroup>();
  canvasGroup->blocksRaycasts = !enable;
  // Collected anew at each greying. The way back walks this same list, so graphics added in
  // between are left alone.
  if (enable) canvasRenderers = gameObject->GetAllBelow<Graphic>();
  for (const auto& graphic : canvasRenderers) {
    if (graphic) SetGrey(*graphic, enable);
  }
}

void CanvasGroupExt::SetGrey(Graphic& graphic, bool grey) const {
  if (dynamic_cast<Image*>(&graphic)) {
    graphic.material = grey ? grayoutMat : nullptr;
  } else if (textUpdate && dynamic_cast<RichText*>(&graphic)) {
    graphic.OwnMaterial().SetKeyword("GRAY_OUT", grey);
  }
}
