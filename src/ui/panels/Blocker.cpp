/*
 * Tests two points of the screen, the middle and the object's own position, and looks upward from
 * whatever is hit there for a Blocker.
 */
#include "ui/panels/Blocker.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

COMPONENT(Blocker, Component) {}

namespace {

bool Blocks(const Ref<GameObject>& hit, const GameObject* object) {
  const Ref<Blocker> blocker = hit ? hit->GetAbove<Blocker>() : nullptr;
  // What lies below the blocker's own object is not blocked by it.
  return blocker && !(object && object->IsBelow(*blocker->gameObject));
}

}  // namespace

bool Blocker::Covers(const GameObject* object) {
  const Vector2 middle = Vector2(static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())) / 2;
  return Blocks(Pointer::ObjectAt(middle), object) || Blocks(MetAt(object), object);
}

Ref<GameObject> Blocker::MetAt(const GameObject* object) {
  const Ref<Canvas> canvas = object ? Canvas::Of(*object) : nullptr;
  const Camera* camera = canvas ? canvas->ShownBy() : nullptr;
  // Without an object, canvas or camera nothing is hit, and only the middle counts.
  return camera ? Pointer::ObjectAt(Vector2(camera->WorldToScreen(object->Position()))) : nullptr;
}
