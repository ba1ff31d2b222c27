/*
 * Shows, hides and resets the widgets around the board: the panels, the score and bird counter,
 * the boost buttons and the header with its fade. Initialize resets goals and panels for a new
 * play, and the other methods then change single parts while the level runs. isTopPanelActive
 * holds what the top panel was last told and headerFade the fade under way, so a later call can
 * skip the one or replace the other. Menus spawned during play are released through CleanUp when
 * the controller is disabled.
 */
#include "play/GameSceneController.h"

#include "characters/birds/HatchlingSpine.h"
#include "characters/birds/MotherBirdSpine.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/themes/LevelThemeManager.h"
#include "config/GlobalData.h"
#include "core/device/QivIosRecorder.h"
#include "core/helpers/QivExtensions.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/world/Tween.h"
#include "events/crownrush/CrownRushPanel.h"
#include "monetization/ads/AdvManager.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/FreeBoostButton.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(GameSceneController, Component) {
  FIELDS(firstPinPrefab, winMenuPrefab, leftSidePanelCG, rightSidePanelCG, exitDialogSprite, PopupsParent,
         NoInternetPopUpParent, levelTheme, settingButton, scoreObj, birdCountObj, boostCanvasGroup, hudCanvas,
         levelUpButton, bottomBG, topHeaderCG, inGameTutorial, topBgShow, basket, topPanel, bottomPanel, boosterBar,
         motherBird, motherBirdSpine, hatchling, coinBonanzaGroup, coinDestination, coinText, CrownRushPanel,
         WagerWarningPanel, infoTxt, freeBoostButton);
}

void GameSceneController::OnEnabled() { QivExtensions::SafeSetActive(coinBonanzaGroup, false); }

void GameSceneController::OnDisabled() { CleanUp(); }

void GameSceneController::OnDestroyed() {
  QivSingletonScene::OnDestroyed();
  if (QivIosRecorder::HasInstance()) QivIosRecorder::Instance()->StopRec();
}

void GameSceneController::Initialize() {
  SetCount(0);
  ResetGoals();
  ResetPanels();
  levelTheme->Begin();
  LevelCharacterManager::Instance()->Init();
}

void GameSceneController::ResetGoals() {
  inGameTutorial->gameObject->SetActive(false);
  QivExtensions::SafeSetActive(motherBird, false);
  for (const auto& goals : {inGameTutorial, topBgShow}) goals->Reset();
  if (basket) {
    basket->SetActive(false);
    for (GameObject* landed : basket->Child(0)->Children()) landed->Destroy();
    // The basket was switched off just above, so the search has to include inactive objects or it
    // would miss these renderers.
    for (const auto& picture : basket->GetAllBelow<SpriteRenderer>(Search::InactiveToo)) {
      picture->color = Color::White();
    }
  }
}

void GameSceneController::ResetPanels() {
  // Cleared by hand because the untweened ShowTopPanel below switches the object without touching
  // this flag. A stale true would make the next ShowPanel(true) return early and leave the panel
  // hidden.
  isTopPanelActive = false;
  scoreObj->SetActive(true);
  SetTopHeaderAlpha(1);
  // UnlockedBoosterPosition switches this layout off, so a new play has to switch it on again.
  boosterBar->SetEnabled(true);
  HideFreeBoostButton();
  WagerWarningPanel->gameObject->SetActive(false);
  CrownRushPanel->gameObject->SetActive(false);
  bottomPanel->SetAnchoredPosition({});  // the end of a level has moved it away
  ShowTopPanel(false, false);
  ShowBottomPanel(false, false);
}

// --- panels

void GameSceneController::ShowPanel(bool show, const Ref<TweenMe>& panel, bool& isActive) {
  // Stores the new state and compares it with the old one in a single step. If the panel is
  // already as wanted, nothing runs and its animation isn't restarted: starting from false, the
  // calls true, true, false give one Show and one CloseDisable.
  if (std::exchange(isActive, show) == show) return;
  if (show) {
    panel->Show();
  } else {
    panel->CloseDisable();
  }
}

void GameSceneController::ShowTopPanel(bool show, bool tween) {
  if (tween) {
    ShowPanel(show, topPanel, isTopPanelActive);
  } else {
    topPanel->gameObject->SetActive(show);
  }
}

void GameSceneController::ShowBottomPanel(bool show, bool) { bottomPanel->SetActive(show); }

void GameSceneController::GameEndHideBottomPanel() {
  // Only y changes: a panel at x 40 slides to (40, -1000) in half a second. The object stays
  // active while it is out of place.
  Tween::MoveAnchored(bottomPanel.Get(), {bottomPanel->AnchoredPosition().x, -1000}, 0.5f);
  AdvManager::Instance()->HideBanner();
}

void GameSceneController::ShowFreeBoostButton() {
  if (freeBoostButton) freeBoostButton->Show();
}

void GameSceneController::HideFreeBoostButton() {
  if (freeBoostButton) freeBoostButton->Hide();
}

// Switches the objects themselves, whereas EnableSidePanels leaves them visible and changes only
// whether they react.
void GameSceneController::SetSidePanels(bool show) {
  leftSidePanelCG->gameObject->SetActive(show);
  rightSidePanelCG->gameObject->SetActive(show);
}

void GameSceneController::EnableSidePanels(bool enable) {
  leftSidePanelCG->interactable = rightSidePanelCG->interactable = enable;
  EnableBottomPanel(enable);
}

void GameSceneController::EnableBottomPanel(bool enable) {
  settingButton->interactable = enable;
  EnableBoostButtons(enable);
  // OnPaused reads this before it opens the settings on its own, so disabling the panel also holds
  // back that automatic popup.
  canShowSettingPopup = enable;
}

void GameSceneController::EnableBoostButtons(bool enable) {
  if (boostCanvasGroup) boostCanvasGroup->interactable = enable;
}

void GameSceneController::EnableBottomPanelRaycast(bool enable) {
  if (bottomBG) bottomBG->blocksRaycasts = enable;
}

// The level-up button stays above the others.
void GameSceneController::SetHudCanvasLayer(const std::string& sortingLayerName, int sortingOrder) {
  hudCanvas->sortingLayer = sortingLayerName;
  hudCanvas->order = sortingOrder;
  if (!levelUpButton) return;
  levelUpButton->sortingLayer = sortingLayerName;
  // One above the rest of the HUD, or two when the HUD is at 25: order 10 gives 11, while 25 gives
  // 27.
  levelUpButton->order = sortingOrder + (sortingOrder == 25 ? 2 : 1);
}

void GameSceneController::ManageHud(bool showBottomPanel, bool showTopPanel, bool showScoreElements) {
  // In a lead-the-bird level the counter keeps the state it has now; elsewhere it follows the
  // score. So ManageHud(false, false, true) leaves a hidden counter hidden there, but shows it in
  // other levels.
  const bool showTask = GlobalData::IsLeadTheBirdLevel() ? birdCountObj->IsActive() : showScoreElements;
  ManageHud(showBottomPanel, showTopPanel, showScoreElements, showTask);
}

void GameSceneController::ManageHud(bool, bool showTopPanel, bool showScore, bool showTask) {
  ShowPanel(showTopPanel, topPanel, isTopPanelActive);
  scoreObj->SetActive(showScore);
  EnableBirdCounter(showTask);
}

void GameSceneController::EnableScoreBoard(bool enable) {
  scoreObj->SetActive(enable);
  EnableBirdCounter(enable);
}

void GameSceneController::EnableBirdCounter(bool enable) { birdCountObj->SetActive(enable); }

void GameSceneController::SetCount(int count) {
  if (coinText) coinText->Set(std::to_string(count));
}

void GameSceneController::SetTopHeaderAlpha(float alpha) {
  if (!topHeaderCG) return;
  // The running fade is cancelled before the alpha is compared. Otherwise a call for the value
  // that the header happens to have at this moment would return while the old fade went on
  // changing it.
  Tween::Cancel(std::exchange(headerFade, 0));
  if (topHeaderCG->alpha == alpha) return;
  const auto show = [this](float now) {
    topHeaderCG->alpha = now;
    // The hatchling gets the same value at each step, so it fades together with the header.
    if (hatchling) hatchling->UpdateTransParency(now);
  };
  headerFade = Tween::Value(topHeaderCG->alpha, alpha, 0.2f, show, gameObject).RealTime();
}

// --- boost buttons

Vector2 GameSceneController::UnlockedBoosterPosition(BoostType boostType) {
  // With the layout off, the buttons are no longer rearranged after the position has been read.
  boosterBar->SetEnabled(false);
  return Vector2(boosterBar->gameObject->Child(GetBoostButtonRectTransform(boostType))->Position());
}

// The result is an index among the children of boosterBar, not a transform, so these numbers must
// match the order of the buttons there. A boost that isn't listed gets 3, the fourth child.
int GameSceneController::GetBoostButtonRectTransform(BoostType boostType) {
  switch (boostType) {
    case BoostType::Bomb:
      return 0;
    case BoostType::Magic:
      return 1;
    case BoostType::Fireball:
      return 2;
    default:
      return 3;
  }
}
