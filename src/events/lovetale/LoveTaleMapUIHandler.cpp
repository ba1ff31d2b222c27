/*
 * Opens the event's counters and popups under one parent and moves the player between the world
 * map and the event's map. Popups that are opened again are kept in members, and the play popup
 * announces itself through LoveTaleMapHelper::onPopUpAppear so that the counters can make way.
 * Launching passes through checks for an ended or failed run first; leaving is left to
 * LoveTaleHandler.
 */
#include "events/lovetale/LoveTaleMapUIHandler.h"

#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleMapHelper.h"
#include "events/lovetale/LoveTalePreLevelPopup.h"
#include "map/MapGameSceneTransitioner.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

COMPONENT(LoveTaleMapUIHandler, Component) {
  FIELDS(parent, loveTaleUI, objectsToHide, confettee, rayCastBlocker);
  OPERATIONS(ShowInfoPopup, LaunchLoveTale);
}

void LoveTaleMapUIHandler::OnEnabled() {
  // Without a handler this is false as well, so the objects are hidden then, too.
  const bool isWorldMap = LoveTaleHandler::HasInstance() && !LoveTaleHandler::IsLoveTaleEventInProgress();
  for (const auto& object : objectsToHide) QivExtensions::SafeSetActive(object, isWorldMap);
}

// --- counters

void LoveTaleMapUIHandler::InitilizationUI() {
  // The counters' component is kept, because ShowLoveTaleMapHelper switches them by it later;
  // before this call that method does nothing.
  loveTaleUIRef = OpenPopup(LoveTaleHandler::Instance()->LoveTaleUI, loveTaleUI, parent)->Get<LoveTaleMapHelper>();
  RayCastBlocker(false);
}

void LoveTaleMapUIHandler::ShowLoveTaleMapHelper(bool show) {
  if (loveTaleUIRef) loveTaleUIRef->gameObject->SetActive(show);
}

void LoveTaleMapUIHandler::ShowTopHUDForInstance() {
  if (!objectsToHide.empty()) QivExtensions::SafeSetActive(objectsToHide[0], true);
}

void LoveTaleMapUIHandler::RayCastBlocker(bool show) { QivExtensions::SafeSetActive(rayCastBlocker, show); }

// --- popups

void LoveTaleMapUIHandler::ShowInfoPopup() {
  OpenPopup(lovetaleInfo, PopUpAssetLoader::GetLoveTalePopUp(LOVETALE_INFO_POPUP), parent);
}

void LoveTaleMapUIHandler::ShowPlayPopup(int levelNumber) {
  if (!lovetalePlayPopup) {
    lovetalePlayPopup = MakePopup(PopUpAssetLoader::GetLoveTalePopUp(LOVETALE_PLAY_POPUP), parent);
  }
  // Setup comes before the popup is activated, so a reused popup doesn't appear with the level of
  // its last use.
  lovetalePlayPopup->Get<LoveTalePreLevelPopup>()->Setup(levelNumber);
  lovetalePlayPopup->SetActive(true);
  LoveTaleMapHelper::onPopUpAppear->Raise();
}

void LoveTaleMapUIHandler::ShowLoveTaleClearPopup() {
  OpenPopup(lovetaleClearPopup, PopUpAssetLoader::GetLoveTalePopUp(LOVETALE_CLEAR_POPUP), parent);
  QivExtensions::SafeSetActive(confettee, true);
}

void LoveTaleMapUIHandler::ShowLoveTaleFailPopup() {
  OpenPopup(PopUpAssetLoader::GetLoveTalePopUp(LOVETALE_FAIL_POPUP), parent);
}

// --- to the event's map and back

void LoveTaleMapUIHandler::LaunchLoveTale() {
  // Three cases stop the launch: no handler, an ended run, and a failed run, which gets the fail
  // popup instead. A handler without data is not stopped by the check for the end.
  if (!LoveTaleHandler::HasInstance()) return;
  const auto tale = LoveTaleHandler::Instance();
  if (tale->IsEventHasData() && tale->IsEventEnded()) return;  // while the popup closed
  if (tale->IsEventFailed()) return ShowLoveTaleFailPopup();
  // Whichever way leads here, the levels are those of the event.
  if (!std::exchange(*GlobalData::IsLoveTaleConfigLoaded, true)) GlobalData::LoadLoveTaleData();
  // The levels are loaded by now, here or earlier. The flag is set in the same step that tests it,
  // so another launch doesn't load them again while it stays true.
  GlobalData::EnterLoveTaleMode();
  MapGameSceneTransitioner::Instance()->GoToMapFromLovetaleScene();
  tale->SetMapRequest(true);
}

void LoveTaleMapUIHandler::ExitLoveTale() { LoveTaleHandler::Instance()->ExitLoveTale(); }
