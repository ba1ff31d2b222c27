#include "ui/placement/ScreenPlaces.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/ProductIds.h"

COMPONENT(SetPosToCamera, Component) {}

void SetPosToCamera::OnEnabled() {
  if (const Ref<Camera> camera = Camera::Main()) FollowY(*camera->gameObject);
}

void SetPosToCamera::FollowY(const GameObject& destination) {
  const Vector3 place = gameObject->LocalPosition();
  gameObject->SetLocalPosition({place.x, destination.LocalPosition().y, place.z});
}

COMPONENT(SetSquirrelPositionOffset, Component) {
  members("IPAD_DES", &SetSquirrelPositionOffset::IPAD_DES);
  members("IPHONE_DES", &SetSquirrelPositionOffset::IPHONE_DES);
}

void SetSquirrelPositionOffset::OnEnabled() {
  const float shape = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
  const Vector3 place = gameObject->LocalPosition();
  gameObject->SetLocalPosition({place.x, Lerp(IPAD_DES, IPHONE_DES, (shape - ipad) / (iphone - ipad)), place.z});
}

COMPONENT(SetItemPosition, Component) {}

float SetItemPosition::GetY() {
  const Dictionary<std::string, float> heights{
      {ProductIds::GOLD_S, 262}, {ProductIds::GOLD_M, 262}, {ProductIds::GOLD_L, 75}, {ProductIds::GOLD_XXL, -340}};
  return heights.Get(BuyDialog::GetProbableGoldSku(), -110);
}

void SetItemPosition::OnEnabled() { gameObject->SetOffsetMin({gameObject->OffsetMin().x, GetY()}); }
