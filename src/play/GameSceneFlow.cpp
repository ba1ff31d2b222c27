#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivExtensions.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/displays/LifeTimer.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Cover.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/levels/BranchPairSetup.h"
#include "map/world/LevelSelectController.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "popups/PopupCanvas.h"
#include "popups/QivExitDialogUI.h"
#include "text/TextStrings.h"
#include "ui/panels/FrostOverlay.h"

namespace {

// Nothing is lost by leaving a level that was played before when lives are endless.
bool CanLeaveForFree() {
  return !WagerEventManager::IsWagerLevel && ItemManager::Instance()->HasInfiniteLife() &&
         LevelPlayerPrefs::IsLevelPreviouslyPlayed(false);
}

// Wager and love tale take no life for it, and a won level gives its own back.
bool HasLifeToRestart() {
  if (GameplayController::Instance()->IsWinKept()) return true;
  return GameplayController::IsEventLevel() || LifeTimer::HasLife();
}

// The warnings in a level lie below the shop, but above the question whether to leave.
void PutWarningsAboveDialogs(const GameSceneController& scene, bool above) {
  Canvas::Of(*scene.WagerWarningPanel->gameObject)->order = above ? 14 : 11;
}

// A level that the player leaves before its goal is lost for the wager and the crown rush. What that costs shows above
// the question; its last fruits may fall meanwhile.
void Ask(const QivDialog::ExitQuestion& question, const Action<>& onYes) {
  const Ref<GameSceneController> scene = GameSceneController::Instance();
  PutWarningsAboveDialogs(*scene, true);
  scene->ShowWagerWarningPanel(true);
  scene->ShowCrownRushPanel(true, true);
  const auto answer = [onYes, scene](const std::string& label) {
    PutWarningsAboveDialogs(*scene, false);
    scene->ShowWagerWarningPanel(false);
    scene->ShowCrownRushPanel(false, false);
    if (label != TextStrings::Get(Localization::ID_YES)) return;
    const bool isWon = GameplayController::Instance()->IsWinKept();
    if (!isWon) scene->ResetCrownRush();
    onYes();
    if (WagerEventManager::IsWagerLevel && !isWon) WagerEventManager::Instance()->MarkLevelLost();
  };
  QivDialog::Instance()->ShowExitDialogUI([&](const Ref<QivExitDialogUI>& dialog) {
    QivDialog::Instance()->ShowExitDialog(question);
    dialog->SubscribeClosed(answer);
  });
}

}  // namespace

// A player who comes back from elsewhere finds the game paused; an ad or a purchase is part of it.
void GameSceneController::OnPaused(bool paused) {
  QivSingletonScene::OnPaused(paused);
  if (!paused || Cover::IsOpen() || AdvManager::Instance()->isAdRequestInProgress) return;
  if (BillingManager::HasInstance() && BillingManager::Instance()->IsProcessing) return;
  if (!GameplayController::HasInstance() || FrostOverlay::IsAnyPopupOpen()) return;
  const auto level = GameplayController::Instance();
  if (level->gamePaused || level->gameEnded || !canShowSettingPopup || !settingButton->IsEnabled()) return;
  settingButton->onClick.Raise();
}

void GameSceneController::PauseGame(bool isGamePased) {
  GameplayController::Instance()->OnGamePause(isGamePased);
  settingButton->interactable = !isGamePased;
  canShowSettingPopup = !isGamePased;
}

// --- leaving and beginning again

void GameSceneController::QuitAndGoHome() { ShowQuitDialog({this, &GameSceneController::GoToHomeScene}); }

// Nothing is lost by a restart that there is no life for.
void GameSceneController::QuitAndRestartGameUsingLife() {
  if (!HasLifeToRestart()) return PopupCanvas::Instance()->Show(PopupCanvas::PopupType::LIFE_SHOP);
  ShowRestartDialog({this, &GameSceneController::RestartGameUsingLife});
}

// Whoever doesn't answer leaves.
void GameSceneController::ShowQuitDialog(const Action<>& onQuit) {
  if (GameplayController::Instance()->IsWinKept()) return onQuit();
  if (CanLeaveForFree() && !LoveTaleHandler::IsLoveTaleEventInProgress()) {
    ResetCrownRush();
    return onQuit();
  }
  const std::string yes = TextStrings::Get(Localization::ID_YES);
  Ask({.text = TextStrings::Get(Localization::ID_QUITTING_GAME),
       .title = TextStrings::Get(Localization::ID_LEVEL_QUIT_TITLE),
       .button1Text = yes,
       .button2Text = TextStrings::Get(Localization::ID_NO),
       .autoClose = true,
       .duration = 8,
       .pressedButtonText = yes},
      onQuit);
}

void GameSceneController::ShowRestartDialog(const Action<>& onRestart) {
  const bool isWon = GameplayController::Instance()->IsWinKept();
  if (isWon || CanLeaveForFree() || LoveTaleHandler::IsLoveTaleEventInProgress()) return onRestart();
  Ask({.text = getRestartString(),
       .title = TextStrings::Get(Localization::ID_RESTART),
       .button1Text = TextStrings::Get(Localization::ID_YES),
       .button2Text = TextStrings::Get(Localization::ID_NO)},
      onRestart);
}

std::string GameSceneController::getRestartString() const {
  if (LevelPlayerPrefs::IsLevelPreviouslyPlayed(false)) return TextStrings::Get(Localization::ID_LEVEL_RESTART);
  return TextStrings::Get(ItemManager::Instance()->HasInfiniteLife() ? Localization::ID_LEVEL_RESTART_DESC
                                                                     : Localization::ID_LEVEL_RESTART_DESC2);
}

void GameSceneController::RestartGameUsingLife() {
  // The love tale has lives of its own.
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) {
    MapFlow::UsingLevelUp = MapFlow::IsSecondWitchAttack = false;
    return MapGameSceneTransitioner::Instance()->ReloadGame();
  }
  if (WagerEventManager::IsWagerLevel) return GoToHomeScene();  // another try has to be paid first
  if (!HasLifeToRestart()) return PopupCanvas::Instance()->Show(PopupCanvas::PopupType::LIFE_SHOP);
  GameplayController::Instance()->Leave();
  ItemManager::Instance()->SpendLife(1);
  LevelUpMonitor::EndHelp();
  MapFlow::UsingLevelUp = false;
  if (LevelPlayerPrefs::HasInstance()) LevelPlayerPrefs::CheckAndSetFirstPinData();
  MapFlow::IsSecondWitchAttack = false;
  MapGameSceneTransitioner::Instance()->ReloadGame();
}

void GameSceneController::RestartLevelForBabyWitch() { MapGameSceneTransitioner::Instance()->ReloadGame(); }

void GameSceneController::GoToHomeScene() {
  if (GameplayController::HasInstance()) GameplayController::Instance()->Leave();
  LevelUpMonitor::EndHelp();
  BranchPairSetup::ResetAllValue();
  BoostManager::Instance()->ClearSelectedBooster();
  MapFlow::LastVisit = GlobalData::GetCurrentLevel();
  if (!GameplayController::IsEventLevel() && LevelPlayerPrefs::HasInstance())
    LevelPlayerPrefs::CheckAndSetFirstPinData();
  if (!MapGameSceneTransitioner::HasInstance()) return;
  const auto scenes = MapGameSceneTransitioner::Instance();
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return scenes->GoToMapFromLovetaleScene();
  scenes->GoToMapFromGameScene();
}

// --- after a won level

void GameSceneController::NextLevel() {
  if (IsFastLevel()) return GoToNextLevel();
  SetNextLevel();
  GoToHomeScene();
}

bool GameSceneController::IsFastLevel() const {
  const int level = GlobalData::Level;
  return QivExtensions::Contains(AppConfig::FastLevels, level) && LevelPlayerPrefs::GetMaxUnlockedLevel() == level + 1;
}

void GameSceneController::GoToNextLevel() {
  BranchPairSetup::ResetAllValue();
  BoostManager::Instance()->ClearSelectedBooster();
  const int next = GlobalData::Level + 1;
  MapFlow::LastVisit = next;
  GlobalData::Level = next;
  MapGameSceneTransitioner::Instance()->ReloadGame();
}

// The map asks whether to play it.
void GameSceneController::SetNextLevel() {
  if (!GameplayController::HasInstance() || !GameplayController::Instance()->canPlayNextLevel) return;
  if (GlobalData::Level >= MapFlow::MAXLEVEL) return;
  LevelSelectController::ShowPlayDialog(GlobalData::Level + 1);
}
