/*
 * Decides whether a level that ran out of shots is really lost, then offers to continue it or
 * closes it. StartDefeatSequence waits, checks again, and calls GameEnded(false) only if nothing
 * has saved the level. GameOverAfterContinueCor is started later, by GameOverAfterContinue, and
 * reports the loss before the lose menu appears.
 */
#include "analytics/LevelPlayMonitor.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/creatures/ChariotController.h"
#include "config/GlobalData.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/shop/ShopUI.h"
#include "engine/text/Text.h"
#include "engine/world/Scenes.h"
#include "events/timed/LevelNews.h"
#include "events/wager/WagerEventManager.h"
#include "monetization/ads/AdvManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "ui/audio/GameAudioManager.h"

// A level without a shot is lost only after a moment: what still bursts may bring one back, or even win the level.
Task<> GameplayController::StartDefeatSequence() {
  gameSceneController->EnableSidePanels(false);
  gameSceneController->TrySpawnLoseMenu();
  co_await NextFrame();
  gameSceneController->TrySpawnContinueMenu();
  co_await Seconds(1.5);
  // Nobody is hurried who pays to go on.
  co_await Until([] { return !Scenes::FindFirst<ShopUI>(); });
  co_await WaitFor([ads = AdvManager::Instance()] {  // a video may bring shots
    return !ads->isAdRequestInProgress || ads->IsAdOverdue();
  });
  // Both checks must follow the waits, because the level may have ended or begun to win meanwhile.
  // A chance found here gives the side panels back, which were switched off at the start.
  if (gameEnded || isGameAboutToWin) co_return;
  if (HasAnyChance()) {
    gameSceneController->EnableSidePanels(true);
    co_return;
  }

  CancelAim();
  GameEnded(false);
  UpdateHUD();
  GameplayAnimReporter::Instance()->Lose();
  CostumePackManager::Instance()->ResetCooldown();
  if (HasChariot()) ChariotController::Instance()->Loss();
  co_await Seconds(0.5);
  gameSceneController->ShowContinueMenu(true);
  co_await Seconds(0.5);
  GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::loseClip, 1);
}

Task<> GameplayController::GameOverAfterContinueCor() {
  // The loss is reported here and not in GameEnded(false), since GameContinued can still revive
  // the level after that call.
  LevelPlayMonitor::Instance()->LevelFinished(false, false, currentScore);
  if (WagerEventManager::IsWagerLevel) {
    WagerEventManager::Instance()->MarkLevelLost();
  } else {
    LevelNews{LevelNews::Lost, GlobalData::Level}.Tell();
  }
  co_await StartScoreMultiplier();
  gameSceneController->ShowLoseMenu(true);
  txtRemainingBubble->gameObject->SetActive(false);
}
