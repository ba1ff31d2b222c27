/*
 * Creates the menus and effects that appear over a level, shows or hides them, and destroys them
 * at the end. MakeMenu builds a menu switched off; a Show method switches it on later and, for the
 * win, lose and continue menus, fits the HUD to it through ManageHud. The members that hold the
 * menus tell whether a new one is needed: the lose and continue menus are reused, while the win
 * menu is replaced.
 */
#include "core/helpers/QivExtensions.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/crownrush/CrownRushPanel.h"
#include "events/wager/WagerEventManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/ContinueUI.h"
#include "play/menus/FirstPin.h"
#include "play/menus/LoseUI.h"
#include "rewards/WinMenu.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/TweenMe.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

// The menu comes back inactive, so a caller can fetch its component and prepare it before the
// player sees it.
Ref<GameObject> MakeMenu(const Ref<GameObject>& from, const Ref<GameObject>& parent) {
  const Ref<GameObject> menu = MakePopup(from, parent);
  menu->SetActive(false);
  return menu;
}

}  // namespace

Ref<GameObject> GameSceneController::SpawnUI(const std::string& popupName, const Ref<GameObject>& parent) {
  return MakeMenu(PopUpAssetLoader::GetGameScenePopup(popupName), parent);
}

void GameSceneController::TrySpawnWinMenu() {
  if (WinMenu) WinMenu->gameObject->Destroy();  // its stars are those of an earlier win
  WinMenu = MakeMenu(winMenuPrefab, PopupsParent)->Get<::WinMenu>();
}

void GameSceneController::TrySpawnLoseMenu() {
  if (!LoseUI) LoseUI = SpawnUI("LoseMenu[Off]")->Get<::LoseUI>();
}

void GameSceneController::TrySpawnContinueMenu() {
  if (!ContinueUI) ContinueUI = SpawnUI("ContinueUI[Off]")->Get<::ContinueUI>();
}

void GameSceneController::ShowWinMenu(bool show) {
  if (!WinMenu) return;
  WinMenu->gameObject->SetActive(show);
  // These values don't depend on show: the top panel closes and the score stays on whether the
  // menu opens or goes away.
  ManageHud(false, false, true);
}

void GameSceneController::ShowLoseMenu(bool show) {
  if (!LoseUI) return;
  LoseUI->gameObject->SetActive(show);
  ManageHud(false, false, false);
}

void GameSceneController::ShowContinueMenu(bool show) {
  // Unlike the win and lose menus, which must have been spawned before they can be shown, this one
  // is made on demand.
  TrySpawnContinueMenu();
  ContinueUI->gameObject->SetActive(show);
  ContinueUI->ShowUI(show);
  ManageHud(false, false, !show);
}

void GameSceneController::WinMenuShowScore(int score) { WinMenu->ShowScore(score); }
void GameSceneController::WinMenuShowHighScore(int score) { WinMenu->ShowHighScore(score); }
void GameSceneController::AnimateWinMenuStars(int stars) { WinMenu->AnimateStars(stars); }

void GameSceneController::ShowWagerWarningPanel(bool show) {
  if (!WagerEventManager::IsWagerLevel) return;
  // The last attempt has its own text. With a MAXATTEMPTS of 3, for example, 2 attempts would give
  // the usual text and 3 the last one.
  const bool isLastAttempt = WagerEventManager::Instance()->EventData->Attempts >= WagerEventManager::MAXATTEMPTS;
  infoTxt->Set(
      TextStrings::Get(isLastAttempt ? Localization::ID_WAGER_QUIT_INFO_LAST : Localization::ID_WAGER_QUIT_INFO));
  if (show) {
    WagerWarningPanel->Show();
  } else {
    WagerWarningPanel->CloseDisable();
  }
}

bool GameSceneController::IsCrownRushActive() {
  // Event levels are ruled out first, so the manager isn't asked about a streak in them.
  return !GameplayController::IsEventLevel() && CrownRushManager::Instance()->IsStreakAvailable();
}

void GameSceneController::ShowCrownRushPanel(bool show, bool showWarningMessage) {
  // Hiding doesn't depend on IsCrownRushActive, so an open panel can still be closed once the
  // streak is no longer available.
  if (!show) return CrownRushPanel->Hide();
  if (IsCrownRushActive()) CrownRushPanel->Show(showWarningMessage);
}

bool GameSceneController::isCrownRushPanelActive() const { return CrownRushPanel->gameObject->IsActive(); }

void GameSceneController::ResetCrownRush() {
  if (IsCrownRushActive()) CrownRushManager::Instance()->Reset();
}

void GameSceneController::SpawnTensionObject() {
  // It stays inactive until ShowTensionEffect(true), and later calls keep the same object.
  if (!tensionGameObject) tensionGameObject = SpawnUI("TensionEffect");
}

void GameSceneController::ShowTensionEffect(bool show) { QivExtensions::SafeSetActive(tensionGameObject, show); }

void GameSceneController::ShowFirstPinEffect() {
  const Ref<GameObject> effect = MakeMenu(firstPinPrefab, PopupsParent);
  FirstPinEffectUI = effect->Get<::FirstPinEffectUI>();
  effect->SetActive(true);
}

void GameSceneController::HideFirstPinEffect() {
  if (FirstPinEffectUI) FirstPinEffectUI->HideFirstPinEffect();
}

void GameSceneController::ShowLovetalePopup(const char* name) {
  MakePopup(PopUpAssetLoader::GetLoveTalePopUp(name), PopupsParent)->SetActive(true);
}

// The next level begins with menus of its own.
void GameSceneController::CleanUp() {
  // The references are cleared as well as the objects destroyed, because the lose menu, the
  // continue menu and the tension effect are spawned only while their member is empty.
  if (FirstPinEffectUI) FirstPinEffectUI->gameObject->Destroy();
  FirstPinEffectUI = nullptr;
  if (WinMenu) WinMenu->gameObject->Destroy();
  if (LoseUI) LoseUI->gameObject->Destroy();
  if (ContinueUI) ContinueUI->gameObject->Destroy();
  if (tensionGameObject) tensionGameObject->Destroy();
  WinMenu = nullptr;
  LoseUI = nullptr;
  ContinueUI = nullptr;
  tensionGameObject = nullptr;
}
