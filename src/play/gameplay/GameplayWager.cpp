#include "analytics/LevelPlayMonitor.h"
#include "board/bubbles/Bubble.h"
#include "characters/GameplayAnimReporter.h"
#include "engine/text/Text.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/WinMenu.h"

// At the goal, for a game that ended before the result would lose the stake.
void GameplayController::BookWagerLevel() {
  LevelPlayMonitor::Instance()->LevelFinished(true, MapFlow::UsingLevelUp, currentScore);
  WagerEventManager::Instance()->MarkLevelComplete();
}

// A won level of a wager counts for its run alone: no score, star or new level is stored, and the way leads back to the
// wager.
Task<> GameplayController::StartVictorySequenceForWager() {
  if (_waitingBubble) {
    co_await PackBubble(&GameplayController::_waitingBubble, PACK_BUBBLE_TIME / 2);
    remainBubbleShoot++;
  }
  if (_loadedBubble) {  // it is no shot any more
    _loadedBubble->gameObject->SetLocalScale(0.4f);
    co_await PackBubble(&GameplayController::_loadedBubble, 0.21f);
  }
  if (needUpdateHUD) UpdateHUD();

  co_await ShowWinMoment(0.65f, 0);
  co_await ShootRemainingBubbles(nullptr);
  co_await WaitForBonusPoints();
  if (!SkipAnimations) co_await Seconds(0.5);
  LeaveLauncher();
  if (!SkipAnimations) co_await Seconds(1);
  co_await StartScoreMultiplier();

  canPlayNextLevel = false;
  EndHurry();
  gameSceneController->ShowWinMenu(true);
  gameSceneController->WinMenu->ShowScore(currentScore);
  gameSceneController->WinMenu->AnimateStars(3);
  GameplayAnimReporter::Instance()->WinOver();
  txtRemainingBubble->gameObject->SetActive(false);
}
