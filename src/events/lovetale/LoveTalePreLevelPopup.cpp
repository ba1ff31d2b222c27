/*
 * Prepares and starts one level of the event. Setup must run before the popup is shown, since it
 * stores the level both here and in LoveTaleHandler and sizes the progress bar. PlayGame then
 * hands the level to GlobalData, moves to the game and hides the popup and the map's counters.
 */
#include "events/lovetale/LoveTalePreLevelPopup.h"

#include "config/GlobalData.h"
#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "map/MapGameSceneTransitioner.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTalePreLevelPopup, Component) {
  FIELDS(tweener, boosterInfo, currentLevel, progressBar);
  OPERATIONS(OnPlayPressed, ShowBoosterInfo, HidePopup);
}

void LoveTalePreLevelPopup::Setup(int level) {
  const auto tale = LoveTaleHandler::Instance();
  levelNumber = tale->currentLevel = level;
  currentLevel->Set(tale->GetLevelString());
  const auto cleared = static_cast<size_t>(tale->GetClearedLevelseCount());
  // With 4 levels cleared the bar is 154 wide, with 8 it is MAX_WIDTH; a count outside the table
  // gives 0.
  const float width = cleared < fillAmounts.size() ? fillAmounts[cleared] : 0;
  progressBar->gameObject->SetSize({width, progressBar->gameObject->Height()});
}

void LoveTalePreLevelPopup::PlayGame() {
  GlobalData::SetLoveTaleLevel(levelNumber, LoveTaleHandler::Instance()->GetActiveGroupIndex());
  if (MapGameSceneTransitioner::HasInstance()) MapGameSceneTransitioner::Instance()->GoToGameFromLovetaleScene();
  HidePopup();
  if (LoveTaleMapUIHandler::HasInstance()) LoveTaleMapUIHandler::Instance()->ShowLoveTaleMapHelper(false);
}

void LoveTalePreLevelPopup::ShowBoosterInfo() { boosterInfo->SetActive(true); }

void LoveTalePreLevelPopup::HidePopup() {
  if (!tweener) return gameObject->Destroy();
  // Closes without destroying, unlike LoveTalePopup, because LoveTaleMapUIHandler keeps this popup
  // for the next level.
  tweener->Close();
}
