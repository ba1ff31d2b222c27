#include "events/crownrush/CrownRushHelp.h"

#include "config/UnlockManager.h"
#include "core/QivExtensions.h"
#include "events/crownrush/CrownRushManager.h"
#include "map/LevelSelectController.h"
#include "map/ShowAdPopup.h"
#include "play/PreLevelPopUp.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(CrownRushHelp, Component) {
  members("activateObject", &CrownRushHelp::activateObject);
  members("deactivateObject", &CrownRushHelp::deactivateObject);
  members.Operation("OpenPlayPopUp", &CrownRushHelp::OpenPlayPopUp);
}

void CrownRushHelp::Open() {
  const auto parent = ShowAdPopup::Instance()->GetUIParent();
  GameObject* popup = GameObject::Copy(*PopUpAssetLoader::GetCrownRushPopUp(CROWNRUSH_UI), parent.Get());
  QivExtensions::Reset(*popup);
  popup->SetActive(true);
  popup->Get<PlaneTweener>()->Show();
}

void CrownRushHelp::OnEnabled() { SetTier(CrownRushManager::Instance()->GetCurrentCrownLevel() - 1); }

void CrownRushHelp::SetTier(int level) {
  for (int i = 0; i < activateObject.Count(); i++) {
    activateObject[static_cast<size_t>(i)]->SetActive(i == level);
    deactivateObject[static_cast<size_t>(i)]->SetActive(i != level);
  }
}

void CrownRushHelp::OpenPlayPopUp() {
  CrownRushManager::Instance()->SetIntroShown(true);
  gameObject->Get<PlaneTweener>()->CloseDestroy([] {
    if (LevelSelectController::Instance()->preLevelPopup->gameObject->IsActive()) return;
    LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked());
  });
}
