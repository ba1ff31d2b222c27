/*
 * Drives four popups of the weekly pass: the offer, the daily gems, the first gems after a
 * purchase and the notice of a lapse. They keep no state of the pass themselves but ask
 * SubscriptionManager at each step. The offer only starts the purchase; it closes when
 * OnSubscriptionPurchased is raised, which happens once the grant is made. Both gem popups collect
 * through CollectDailyGift() and hand it the action that closes them.
 */
#include "passes/subscriptions/SubscriptionPassPopups.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/QivFireConfig.h"
#include "engine/ui/Button.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

using Subscriptions::SubscriptionManager;

namespace {

constexpr int weeklyPassGems = Subscriptions::SubscriptionConstants::GoldenPlanFreeCoins;

std::string AboutWeeklyPass(Localization::rowIds text) {
  return TextStrings::GetFmt(text, TextStrings::Get(Localization::ID_VIP_PASS));
}

}  // namespace

COMPONENT(SubscriptionPassUI, PlanBuyPopup) {
  FIELDS(dailyCoinsText);
  OPERATIONS(OnBuyButtonClicked, Close, ShowTOS);
}

// A purchase closes the popup, while a deferred payment only sets up its text and button again.
// Both handlers are added for one call, and OnDisabled() takes off whichever hasn't run, so a
// hidden popup doesn't react.
void SubscriptionPassUI::OnEnabled() {
  SubscriptionManager::OnSubscriptionPurchased->AddOnce(this, &SubscriptionPassUI::OnPurchaseSuccess);
  BillingManager::PaymentDeferred->AddOnce(this, &SubscriptionPassUI::Setup);
}
void SubscriptionPassUI::OnDisabled() {
  SubscriptionManager::OnSubscriptionPurchased->Remove(this, &SubscriptionPassUI::OnPurchaseSuccess);
  BillingManager::PaymentDeferred->Remove(this, &SubscriptionPassUI::Setup);
}

void SubscriptionPassUI::Show() {
  Setup();
  gameObject->SetLastSibling();
  tweener->Show();
}

void SubscriptionPassUI::Setup() {
  dailyCoinsText->Set(
      TextStrings::GetFmt(Localization::ID_VIP_PASS_DAILY_REWARD, 20 * QivFireConfig::SUBSCRIPTION_PASS_WEEKLY_COIN()));
  SetUpButton(ProductIds::WEEKLY_PASS, TextStrings::Get(Localization::ID_TRY_PASS));
}

void SubscriptionPassUI::OnBuyButtonClicked() {
  // The checks run in order and stop at the first that returns true, so at most one of the two
  // prompts comes up and no purchase is started.
  if (PopupCanvas::Instance()->ShowEnableInternet() || BuyDialog::ShowEnableBilling(false)) return;
  // The player may have become a holder while the offer was open, for example through a restore.
  // He goes to his gems instead of paying again, and passing true keeps a "Close" event from being
  // sent.
  if (SubscriptionManager::Instance()->IsHolder()) {
    Close(true);
    return SubscriptionManager::Instance()->ShowFreeRewardsPopUp();
  }
  QivFirebaseAnalytics::SendSubscriptionEvent("Buy");
  BillingManager::Instance()->PurchaseGoldenSubscription("SubscriptionPopUp");
}

void SubscriptionPassUI::Close(bool afterPurchase) {
  if (!afterPurchase) QivFirebaseAnalytics::SendSubscriptionEvent("Close");
  tweener->CloseDisable();
}

void SubscriptionPassUI::ShowTOS() { SubscriptionManager::Instance()->ShowTOS(); }

COMPONENT(SubscriptionPassInfoPopupUI, PlanGiftPopup) {
  FIELDS(comeBackText, coinsText);
  OPERATIONS(CollectRewards, ShowTOS);
}

void SubscriptionPassInfoPopupUI::Show() {
  coinsText->Set(std::to_string(weeklyPassGems));
  // Button and text are brought up to date before the popup appears, so that it doesn't open with
  // those of an earlier visit.
  QivUpdate();
  tweener->Show();
}

void SubscriptionPassInfoPopupUI::QivUpdate() {
  const bool isReady = RefreshButton(*SubscriptionManager::Instance());
  comeBackText->Set(isReady ? TextStrings::GetFmt(Localization::ID_COLLECT_COINS, weeklyPassGems)
                            : TextStrings::Get(Localization::ID_VIP_PASS_COME_BACK));
}

void SubscriptionPassInfoPopupUI::CollectRewards() {
  const Action<> close(tweener, &PlaneTweener::CloseDisable);
  // When gems are given, the popup closes once they are awarded. When none are ready, nobody would
  // call the action, so it is called here.
  if (!SubscriptionManager::Instance()->CollectDailyGift(coinsText->gameObject->Position(), close)) close();
  // The timer has just moved on, so this switches the text from collecting to coming back later
  // while the gems are on their way.
  QivUpdate();
}

void SubscriptionPassInfoPopupUI::ShowTOS() { SubscriptionManager::Instance()->ShowTOS(); }

COMPONENT(SubscriptionPassCongratsPopup, Component) {
  FIELDS(tweener, description, collectButton);
  OPERATIONS(Close);
}

void SubscriptionPassCongratsPopup::Show() {
  description->Set(AboutWeeklyPass(Localization::ID_VIP_PASS_ACTIVE));
  tweener->Show();
}

void SubscriptionPassCongratsPopup::Close() {
  // Comes first, so that a second tap can't collect or close again while the award is under way.
  collectButton->interactable = false;
  // The action may run after the popup is gone. It therefore holds the tweener rather than this,
  // and checks it before use.
  const Action<> close = [popup = tweener] {
    if (popup) popup->CloseDestroy();
  };
  if (!SubscriptionManager::Instance()->CollectDailyGift({}, close)) close();
}

COMPONENT(SubscriptionPassRenewalPopup, Component) {
  FIELDS(tweener, perDayText, description);
  OPERATIONS(Close, ClosePopUp);
}

void SubscriptionPassRenewalPopup::Show() {
  perDayText->Set(TextStrings::GetFmt(Localization::ID_VIP_PASS_DAILY_REWARD, weeklyPassGems));
  description->Set(AboutWeeklyPass(Localization::ID_VIP_PASS_EXPIRED));
  tweener->Show();
}

// Leads from the lapse to the offer without asking CanUserBuySubscription(), so the count of ads
// is neither checked nor used up. BuyPopUpShown() is called separately because opening the offer
// doesn't raise OnIntroShown by itself.
void SubscriptionPassRenewalPopup::Close() {
  ClosePopUp();
  SubscriptionManager::Instance()->ShowSubscriptionBuyPopUp();
  SubscriptionManager::Instance()->BuyPopUpShown();
}

void SubscriptionPassRenewalPopup::ClosePopUp() { tweener->CloseDestroy(); }
