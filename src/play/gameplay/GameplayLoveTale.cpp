#include "analytics/LevelPlayMonitor.h"
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "core/helpers/QivExtensions.h"
#include "engine/text/Text.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapFlow.h"
#include "map/levels/BranchPairSetup.h"
#include "play/GameSceneController.h"
#include "play/effects/TextEffects.h"
#include "play/gameplay/GameplayController.h"

// A level of the love tale leaves nothing behind but the step on its own way: no stars, no score, no gems.

Task<> GameplayController::AnnounceLoveTaleVictoryCor() {
  LoveTaleHandler::Instance()->BookWin();  // the popup at the end shows its life
  gameSceneController->HideLeftRightPanels();
  gameEnded = true;
  HideFlyingBubbles();
  CancelAim();
  if (GlobalData::IsLeadTheBirdLevel()) allBirdRescued = true;
  co_await WaitFor([this] { return AllBabyBirdSquirrelsLanded(); });
  textEffects->Win();
  QivExtensions::SafeSetActive(bottomBalls, false);
  LevelPlayMonitor::Instance()->LoveTaleLevelFinished(true, MapFlow::UsingLevelUp, currentScore);
  StartTask(StartLoveTaleVictorySequence());
}

Task<> GameplayController::StartLoveTaleVictorySequence() {
  const Ref<Bubble> kept = co_await PackLauncher();
  co_await ShowWinMoment(1, 1.5f);
  co_await ShootRemainingBubbles(kept);
  LeaveLauncher();
  gameSceneController->ShowTopPanel(false, true);

  ReturnAllBubblesToPool();  // the last ones would burst in front of it
  gameSceneController->ShowLovetaleLevelWinPopup();
  EndHurry();
  GameplayAnimReporter::Instance()->WinOver();
  txtRemainingBubble->gameObject->SetActive(false);
  BranchPairSetup::ResetAllValue();
}

void GameplayController::LoseLoveTaleLevel() {
  gameSceneController->ShowLovetaleLevelFailedPopup();
  LevelPlayMonitor::Instance()->LoveTaleLevelFinished(false, false, currentScore);
  BranchPairSetup::ResetAllValue();
}
