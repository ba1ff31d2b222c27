/*
 * Sells extra shots for gems from a popup that keeps its price display in step with the wallet. A
 * click either pays and hands the shots to the running level or opens the shop, and the popup
 * closes in both cases.
 */
#include "economy/boosts/AddTenBubblesPopUp.h"

#include "config/AppConfig.h"
#include "economy/ItemManager.h"
#include "economy/boosts/AddBubbles.h"
#include "map/arrival/ShowAdPopup.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/ContinueUI.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(AddTenBubblesPopUp, Component) {
  FIELDS(price, priceTextGreen, priceTextRed);
  OPERATIONS(OnClick, Close);
}

void AddTenBubblesPopUp::OnEnabled() {
  // GemsChanged redraws the price, so it follows a balance that changes while the popup is open.
  ItemManager::GemsChanged->AddOnce(this, &AddTenBubblesPopUp::Show);
  Show();
  gameObject->Get<PlaneTweener>()->Show();
}

void AddTenBubblesPopUp::OnDisabled() { ItemManager::GemsChanged->Remove(this, &AddTenBubblesPopUp::Show); }

void AddTenBubblesPopUp::Show() { ContinueUI::ShowPrice(price, priceTextGreen, priceTextRed); }

void AddTenBubblesPopUp::OnClick() {
  if (!GameplayController::Instance()->IsGameActive()) return;
  if (ItemManager::Instance()->TrySpendGems(price, ReasonLabel::ContinueBuy)) {
    GiveShots();
  } else {
    PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "Continue");
  }
  Close();
}

void AddTenBubblesPopUp::GiveShots() {
  const auto level = GameplayController::Instance();
  level->GiveShots(AppConfig::ADD_TEN_BALLS);
  // Keeps the button from coming back after the next shot.
  level->addTenBubbles->rewardTaken = true;
  level->addTenBubbles->Hide();
  level->GameContinued(price, true, false, false);
}

void AddTenBubblesPopUp::Close() {
  ShowAdPopup::SetIsPopUpOpen(false);
  // Undoes what AddTenBubbles::OnClick switched on when it opened the popup.
  GameplayController::Instance()->coinUI->SetActive(false);
  gameObject->Get<PlaneTweener>()->CloseDestroy();
}
