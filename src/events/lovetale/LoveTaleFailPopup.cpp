/*
 * Offers a lost run again for gems and shows the wait for the next one. OnStarted fixes the price,
 * and OnPurchasePressed charges it and goes on to RelaunchEvent, or to a shop when the gems can't
 * be spent. LoveTaleWaitTimer works apart from the popup and reads the handler at its own updates.
 */
#include "events/lovetale/LoveTaleFailPopup.h"

#include "economy/ItemManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "events/timed/Countdown.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTaleFailPopup, LoveTalePopup) {
  FIELDS(coinsCountText);
  OPERATIONS(OnPurchasePressed, ClosePressed);
}

COMPONENT(LoveTaleWaitTimer, QivUpdater) { FIELDS(waitTimerText); }

void LoveTaleFailPopup::OnStarted() {
  constexpr int withoutEvent = 120;
  // The price is read once and kept, so the sum charged is the one displayed.
  currentPrice = LoveTaleHandler::HasInstance() ? LoveTaleHandler::Instance()->GetPrice() : withoutEvent;
  coinsCountText->Set(std::to_string(currentPrice));
  if (tweener) tweener->Show();
}

void LoveTaleFailPopup::OnPurchasePressed() {
  if (ItemManager::Instance()->TrySpendGems(currentPrice, ReasonLabel::LoveTalePurchase)) return RelaunchEvent();
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return PopupCanvas::Instance()->ShowGameShopLayout("Life");
  ClosePressed();
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "LoveTale");
}

void LoveTaleFailPopup::RelaunchEvent() {
  HidePopup();
  // The record is reset before the launch, so the map meets the new run and not the lost one.
  LoveTaleHandler::Instance()->ResetAndRestart();
  LoveTaleMapUIHandler::Instance()->LaunchLoveTale();
}

void LoveTaleFailPopup::ClosePressed() {
  HidePopup();
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) LoveTaleHandler::Instance()->ExitLoveTale();
}

void LoveTaleWaitTimer::QivUpdate() {
  const auto tale = LoveTaleHandler::HasInstance() ? LoveTaleHandler::Instance() : nullptr;
  // The last two getters read the record without a check, so IsEventHasData has to come before
  // them.
  if (!tale || !tale->IsEventHasData() || tale->IsEventEnded() || !tale->IsIntroShown()) return;
  Countdown::Show(waitTimerText, tale->GetRemainingWaitingTime());
}
