/*
 * Moves objects to a height chosen when they are enabled, one taking the main camera's local
 * height and one blending two heights by the screen's shape.
 */
#include "ui/placement/ScreenPlaces.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"

COMPONENT(SetPosToCamera, Component) {}

void SetPosToCamera::OnEnabled() {
  if (const Ref<Camera> camera = Camera::Main()) FollowY(*camera->gameObject);
}

void SetPosToCamera::FollowY(const GameObject& destination) {
  const Vector3 place = gameObject->LocalPosition();
  gameObject->SetLocalPosition({place.x, destination.LocalPosition().y, place.z});
}

COMPONENT(SetSquirrelPositionOffset, Component) { FIELDS(IPAD_DES, IPHONE_DES); }

void SetSquirrelPositionOffset::OnEnabled() {
  const float shape = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
  const Vector3 place = gameObject->LocalPosition();
  // At 3:2 the share is (1.5 - 1.333) / 0.333 = 0.5, which gives -0.39 with the default heights.
  gameObject->SetLocalPosition({place.x, Lerp(IPAD_DES, IPHONE_DES, (shape - ipad) / (iphone - ipad)), place.z});
}
