/*
 * Takes the player to the newest unlocked level: its play dialog opens at once if the shown world
 * reaches that far, and otherwise the press goes to that world's portal.
 */
#include "map/hud/QuickLevelButton.h"

#include "config/UnlockManager.h"
#include "engine/ui/Canvas.h"
#include "map/levels/LevelPortal.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"

COMPONENT(QuickLevelButton, Component) { OPERATIONS(LaunchHighestUnlockedLevelOnMap, GoToNextWorld); }

COMPONENT(SetCamera, Component) {}

void QuickLevelButton::LaunchHighestUnlockedLevelOnMap() {
  const int newest = UnlockManager::MaxLevelUnlocked();
  // If the world ends at level 40, newest 41 goes to the portal and newest 40 opens the dialog.
  // Without a world manager the dialog opens too.
  if (MapWorldManager::HasInstance() && MapWorldManager::Instance()->CurrentWorld()->maxLevel < newest) {
    return GoToNextWorld();
  }
  MapFlow::LastVisit = newest;
  LevelSelectController::ShowPlayDialog(newest);
}

void QuickLevelButton::GoToNextWorld() {
  if (MapWorldManager::HasInstance()) MapWorldManager::Instance()->CurrentWorld()->levelPortal->OnClickNextPortal();
}

void SetCamera::OnStarted() {
  gameObject->Get<Canvas>()->worldCamera = LevelSelectController::Instance()->GetMapCamera();
}
