#include "ui/panels/Blocker.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

COMPONENT(Blocker, Component) {}

namespace {

bool IsBlockedAt(Vector2 screen, const GameObject* object) {
  const Ref<GameObject> hit = Pointer::ObjectAt(screen);
  const Ref<Blocker> blocker = hit ? hit->GetAbove<Blocker>() : nullptr;
  return blocker && !(object && object->IsBelow(*blocker->gameObject));
}

}  // namespace

bool Blocker::Covers(const GameObject* object) {
  const Vector2 middle = Vector2(static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())) / 2;
  if (IsBlockedAt(middle, object)) return true;
  const Ref<Canvas> canvas = object ? Canvas::Of(*object) : nullptr;
  const Camera* camera = canvas ? canvas->ShownBy() : nullptr;
  return camera && IsBlockedAt(Vector2(camera->WorldToScreen(object->Position())), object);
}
