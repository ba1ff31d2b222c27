/*
 * Fills in the current score when enabled and passes the taps on to the purchase pack or the scene
 * controller.
 */
#include "play/menus/LoseUI.h"

#include "monetization/offers/LevelFailedPurchasePack.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "ui/texts/QivText.h"

COMPONENT(LoseUI, Component) {
  FIELDS(scoreTxt, levelFailedPurchasePack);
  OPERATIONS(OnClickRetry, OnClickRetryHelp, OnClickClose);
}

void LoseUI::OnEnabled() { SetScore(GameplayController::Instance()->currentScore); }

void LoseUI::SetScore(int score) { scoreTxt->Set(std::to_string(score)); }

void LoseUI::OnClickRetry() {
  // A retry is ignored while the pack is being bought, so the level doesn't restart in the middle
  // of a purchase.
  if (!levelFailedPurchasePack->IsPurchaseInProgress()) GameSceneController::Instance()->RestartGameUsingLife();
}

void LoseUI::OnClickRetryHelp() { levelFailedPurchasePack->RestartWithHelp(); }

void LoseUI::OnClickClose() { levelFailedPurchasePack->OnCloseBtnClick(); }
