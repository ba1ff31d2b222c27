/*
 * Drives the season's popups: the notices at its start and end and about its rules, the offer of
 * the pass, and the message for players below the unlocking level. Closing one often leads on to
 * another place, such as the tier list, the offer or the map page. The offer has the most state:
 * its button follows the store's events, and isClosing makes sure that it is left only once.
 */
#include "passes/season/TP_PopUps.h"

#include "backend/Qivas.h"
#include "backend/cloud/QivasScoreLoader.h"
#include "config/UnlockManager.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Button.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "passes/season/DuvessaPassHelper.h"
#include "passes/season/TP_Constants.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftManager.h"
#include "text/LaterTexts.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

void GoToMapPage() { PaginationTabController::Instance()->GoToPage(TABS::MAP); }

}  // namespace

COMPONENT(TP_InfoPopUp, Component) {
  FIELDS(tweener, purchaseText, purchasedText, bannerText);
  OPERATIONS(ClosePopUp, CloseStartPopUp, TundrelPassOver);
}

void TP_InfoPopUp::Show() {
  // The start, info and end popups share this class, and a layout without purchaseText skips the
  // switch. One that has it needs purchasedText as well.
  if (purchaseText && TundrelPassManager::Instance()->IsPassPurchased()) {
    purchaseText->SetActive(false);
    purchasedText->SetActive(true);
  }
  tweener->Show();
}

// Only chooses the banner's text; the caller still has to call Show.
void TP_InfoPopUp::ShowEventEndPopUp() {
  const bool isBought = TundrelPassManager::Instance()->IsPassPurchased();
  bannerText->Set(
      TextStrings::Get(isBought ? Localization::ID_TUNDREL_PASS_DESC_4 : Localization::ID_TUNDREL_PASS_DESC_6));
}

void TP_InfoPopUp::ClosePopUp() { tweener->CloseDestroy(); }

// In its last week the pass isn't offered before the player has seen how long it lasts: the list of tiers tells it.
void TP_InfoPopUp::CloseStartPopUp() {
  // The callback captures nothing, because this popup is being destroyed when it closes.
  tweener->CloseDestroy([] {
    // Exactly seven days left isn't yet the last week, so the offer follows.
    if (TundrelPassManager::GetTimeRemaining() < TimeSpan::FromDays(7)) {
      return DuvessaPassHelper::Instance()->ShowTierPopup();
    }
    TundrelPassManager::Instance()->ShowTundrelPassPurchasePopUp();
  });
}

void TP_InfoPopUp::TundrelPassOver() { tweener->CloseDestroy(GoToMapPage); }

COMPONENT(TP_PurchasePopUp, Component) {
  FIELDS(tweener, infiniteLivesText, goldenNameInfotext, priceText, splashIconRef, thunderBoostIconRef, lifeIconRef,
         purchaseBtn);
  OPERATIONS(PurchasePass, OnCloseBtnClick);
}

void TP_PurchasePopUp::Show() {
  // Cleared at each opening, or a popup closed before could neither close again nor take in the
  // answer from the other phones.
  isClosing = false;
  BillingManager::OnPurchasedFailed->AddOnce(this, &TP_PurchasePopUp::SetUpButton);
  BillingManager::PaymentDeferred->AddOnce(this, &TP_PurchasePopUp::SetUpButton);
  infiniteLivesText->Set(TextStrings::GetFmt(Localization::ID_TP_INFINITE_LIVES, TP_Constants::InfiniteLivesInMinutes));
  const std::string golden = Format("<color=#F1CD35>{0}</color>", TextStrings::Get(Localization::ID_GOLDEN));
  goldenNameInfotext->Set(TextStrings::GetFmt(Localization::ID_TP_GOLDEN_FRAME_INFO, golden));
  tweener->Show();
  SetUpButton();
  // Has to come after SetUpButton, which may have enabled the button. Buying waits until
  // AskWhetherItIsPaid is through.
  purchaseBtn->interactable = false;
  StartTask(AskWhetherItIsPaid());
}

// On another phone of his.
Task<> TP_PurchasePopUp::AskWhetherItIsPaid() {
  co_await Qivas::Instance()->ScoreLoader->AskOtherPhones(QivasScoreLoader::PATIENCE_TO_SELL);
  // The popup may have been closed during the wait, so that is checked first. If the pass turns
  // out to be owned, the player goes on to the tiers instead of paying twice.
  if (!isClosing) TundrelPassManager::Instance()->IsPassPurchased() ? OnCloseBtnClick() : SetUpButton();
}

// A payment under way blocks the button. Without a connection to the store the button stays
// enabled with a general text, and PurchasePass deals with the tap.
void TP_PurchasePopUp::SetUpButton() {
  const bool isUnderWay = BillingManager::IsPaymentUnderWay(ProductIds::TUNDREL_PASS);
  priceText->Set(isUnderWay                             ? TextStrings::Get(LaterTexts::ID_PAYMENT_UNDER_WAY)
                 : BillingManager::IsBillingConnected() ? BillingManager::GetPrice(ProductIds::TUNDREL_PASS)
                                                        : TextStrings::Get(Localization::ID_BUY));
  purchaseBtn->interactable = !isUnderWay;
}

void TP_PurchasePopUp::OnDestroyed() {
  BillingManager::OnPurchasedFailed->Remove(this, &TP_PurchasePopUp::SetUpButton);
  BillingManager::PaymentDeferred->Remove(this, &TP_PurchasePopUp::SetUpButton);
}

void TP_PurchasePopUp::PurchasePass() {
  if (TundrelPassManager::Instance()->IsPassPurchased()) return;
  if (BuyDialog::ShowEnableBilling(false) || !BillingManager::IsBillingConnected()) return;
  if (BillingManager::Instance()->IsProcessing) return;
  // Stays off until a failure or a deferred payment calls SetUpButton. After a success the popup
  // closes through GiveGifts.
  purchaseBtn->interactable = false;
  BillingManager::Instance()->Purchase(ProductIds::TUNDREL_PASS, "Tundrel Pass Purchase");
}

void TP_PurchasePopUp::GiveGifts(const List<Shared<GiftReward>>& gifts) {
  const auto hub = GiftManager::Instance();
  // Needs at least three gifts, in the order of the icons. Only the first carries the callback
  // that closes the popup, so one flight decides when it goes.
  hub->GiveTundrelPassGift(gifts[0], splashIconRef->Position(), {this, &TP_PurchasePopUp::OnCloseBtnClick});
  hub->GiveTundrelPassGift(gifts[1], thunderBoostIconRef->Position());
  hub->GiveTundrelPassGift(gifts[2], lifeIconRef->Position());
}

void TP_PurchasePopUp::OnCloseBtnClick() {
  // exchange returns the old value: the first call gets false and goes on, a second gets true and
  // stops. A tap on the close button while gifts are flying therefore doesn't open the tier list
  // twice.
  if (std::exchange(isClosing, true)) return;
  DuvessaPassHelper::Instance()->ShowTierPopup();
  tweener->CloseDestroy();
}

COMPONENT(TP_ComingSoon, Component) {
  FIELDS(tweener, _descriptionText);
  OPERATIONS(ClosePopUp);
}

void TP_ComingSoon::Show() {
  _descriptionText->Set(TextStrings::Get(Localization::ID_UNLOCK_TEXT) + " " +
                        std::to_string(UnlockManager::TUNDREL_PASS_UNLOCK_LEVEL()));
  tweener->Show();
}

// The player's own way out, which leads to the map page; CloseDisable leaves the page as it is.
void TP_ComingSoon::ClosePopUp() { tweener->Close(GoToMapPage); }

void TP_ComingSoon::CloseDisable() {
  // The helper keeps its reference after the popup is switched off, so this may be called when
  // there is nothing to close.
  if (gameObject->IsActive()) tweener->CloseDisable();
}
