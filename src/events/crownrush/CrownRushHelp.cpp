/*
 * Shows the current crown among the help's tiers each time it is enabled, and leads on to play.
 * Pressing play records the intro as shown, which lets crowns count.
 */
#include "events/crownrush/CrownRushHelp.h"

#include "config/UnlockManager.h"
#include "events/crownrush/CrownRushManager.h"
#include "map/world/LevelSelectController.h"
#include "play/menus/PreLevelPopUp.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(CrownRushHelp, Component) {
  FIELDS(activateObject, deactivateObject);
  OPERATIONS(OpenPlayPopUp);
}

void CrownRushHelp::OnEnabled() { SetTier(CrownRushManager::Instance()->GetCurrentCrownLevel() - 1); }

void CrownRushHelp::SetTier(int level) {
  for (int i = 0; i < activateObject.Count(); i++) {
    // Tiers start at 0, so two crowns light entry 1. No crown gives -1 or -2, which matches no
    // entry.
    activateObject[static_cast<size_t>(i)]->SetActive(i == level);
    deactivateObject[static_cast<size_t>(i)]->SetActive(i != level);
  }
}

void CrownRushHelp::OpenPlayPopUp() {
  CrownRushManager::Instance()->SetIntroShown(true);
  gameObject->Get<PlaneTweener>()->Close([] {
    if (LevelSelectController::Instance()->preLevelPopup->gameObject->IsActive()) return;
    LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked());
  });
}
