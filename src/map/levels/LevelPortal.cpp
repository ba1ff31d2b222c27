/*
 * Drives the gate between two map worlds. Enabling finds the MapWorld above and resets the gate to
 * closed; UnlockNextWorldPortal later opens it in a task that may first wait for the thief. The
 * click handlers don't move the player themselves: they leave the destination in static MapFlow
 * fields and load the MAP scene, so those fields must be set before LoadScene.
 */
#include "map/levels/LevelPortal.h"

#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "events/thief/CatchTheThiefController.h"
#include "map/QivLoading.h"
#include "map/buildings/BuildingManager.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorld.h"
#include "ui/audio/BaseManager.h"

using Flow = MapFlow;

COMPONENT(LevelPortal, Component) {
  FIELDS(portalOpen, portalClosed, nextWorldPFX, duvessa, backPortal, comingSoon);
  OPERATIONS(OnClickNextPortal, OnClickBackPortal);
}

void LevelPortal::OnEnabled() {
  mapWorld = gameObject->GetAbove<MapWorld>();
  SetDefault();
}

void LevelPortal::SetDefault() {
  portalOpen->SetActive(false);
  portalClosed->SetActive(true);
  if (nextWorldPFX) nextWorldPFX->SetActive(false);
  // In the last world she keeps whatever state she had, here and when the portal opens.
  if (duvessa && !IsLastWorld()) duvessa->SetActive(false);
  // Without a MapWorld both the back portal and the coming-soon sign stay hidden.
  if (backPortal) backPortal->SetActive(mapWorld && mapWorld->minLevel > UnlockManager::WORLD_SIZE);
  if (comingSoon) comingSoon->SetActive(IsLastWorld());
}

bool LevelPortal::IsLastWorld() const { return mapWorld && mapWorld->maxLevel == Flow::MAXLEVEL; }

void LevelPortal::UnlockNextWorldPortal() { StartOwnedTask(ActiveDuvessaNearPortal()); }

// Nobody leaves the world before the thief has handed back his chest. One who has stolen nothing keeps nobody.
Task<> LevelPortal::ActiveDuvessaNearPortal() {
  if (CatchTheThiefController::HasInstance() && CatchTheThiefController::Instance()->IsLastLevelCleared()) {
    co_await Until([thief = CatchTheThiefController::Instance()] {
      return !thief->IsEventLive() || !thief->EventData->IsIntroShown;
    });
  }
  portalOpen->SetActive(true);
  portalClosed->SetActive(false);
  if (nextWorldPFX) nextWorldPFX->SetActive(true);
  if (duvessa && !IsLastWorld()) duvessa->SetActive(true);
}

void LevelPortal::PlayClick() const { BaseManager::PlayClip(&BaseManager::SFXUI::portalClick, 0.6f); }

void LevelPortal::OnClickNextPortal() {
  if (!BuildingManager::HasInstance() || !BuildingManager::Instance()->IsSomeBuildingPendingtoBuild()) {
    return GoToNextWorld();
  }
  // The click sound and the scene change wait too, as both happen inside the callback.
  BuildingManager::Instance()->BuildAtOnceWithCallBack({this, &LevelPortal::GoToNextWorld});
}

void LevelPortal::GoToNextWorld() {
  PlayClick();
  GlobalData::PreviousLevelNewStarCopy = -1;
  // A player who hasn't reached this world's last level hears the click but stays here.
  const int reached = UnlockManager::MaxLevelUnlocked(), last = mapWorld->maxLevel;
  if (reached < last) return;
  Flow::NextPortalClicked = true;
  // Were WORLD_SIZE 20 and last 40, a player at 65 is more than a world ahead and goes to 41,
  // while one at 60 goes straight to 60.
  Flow::LevelToUnlock = last + UnlockManager::WORLD_SIZE < reached ? last + 1 : reached;
  Flow::NewUnlockedLevel = -1;
  Flow::NeedShowPlayDialog = false;
  QivLoading::Instance()->LoadScene(Constants::Levels::MAP);
}

void LevelPortal::OnClickBackPortal() {
  // Same test as in SetDefault, which hides the back portal in the first world.
  if (mapWorld->minLevel <= UnlockManager::WORLD_SIZE) {
    return Log::Message("Previous world portal not valid for this world!!");
  }
  PlayClick();
  GlobalData::PreviousLevelNewStarCopy = -1;
  Flow::PreviousPortalClicked = true;
  // The level just below this world's first: 40 when minLevel is 41.
  Flow::NewUnlockedLevel = mapWorld->minLevel - 1;
  Log::Message("Back portal clicked. Unlocking level : " + std::to_string(mapWorld->minLevel - 1));
  QivLoading::Instance()->LoadScene(Constants::Levels::MAP);
}
