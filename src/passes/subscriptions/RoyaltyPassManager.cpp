/*
 * Runs the royalty pass on top of SubscriptionPlan, supplying its product, stored keys and hooks,
 * and keeps the perks record, which exists only while the pass is held. A purchase starts in Buy
 * and comes back through PlanPurchaseSuccess, which goes on at once on the map and elsewhere
 * leaves a pending mark. OnGranted then hands out the gifts, and OnLapsed withdraws the costume
 * and the sale. What is paid for but not yet received waits in stored flags, so it outlasts a
 * restart.
 */
#include "passes/subscriptions/RoyaltyPassManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "config/QivFireConfig.h"
#include "core/Constants.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/shop/ShopUI.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "passes/subscriptions/RoyaltyPassPopups.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

RoyaltyPassManager::RoyaltyPassManager()
    : SubscriptionPlan({.productId = ProductIds::ROYALTY_PASS,
                        .expiryShownKey = "royaltypass.PlanRenewalDay",
                        .adCountKey = "royaltypass.LastWatchAdCount",
                        .pendingKey = "Royaltypasshavependingpurchase",
                        .invitations = {&LocalNotifications::RemindToBecomeRoyaltyOnMonday,
                                        &LocalNotifications::RemindToBecomeRoyaltyOnWednesday,
                                        &LocalNotifications::RemindToBecomeRoyaltyOnFriday},
                        .giftReminder = &LocalNotifications::RemindToGetRoyaltyRewards}) {}

void RoyaltyPassManager::Init() {
  perks.Load();
  BillingManager::BillingLoaded->AddOnce(this, &RoyaltyPassManager::OnBillingLoaded);
}

void RoyaltyPassManager::OnDestroyed() {
  BillingManager::BillingLoaded->Remove(this, &RoyaltyPassManager::OnBillingLoaded);
}

// The sale comes with a purchase on this device and lasts until it is used, over any number of starts. The costume
// comes to a new device, too, with its first chest.
void RoyaltyPassManager::OnBillingLoaded() {
  // This has to be asked before RestoreFromStore, as it looks for a pass that the store knows and
  // this device has no record of. Marking the sale as used keeps CanShowShopOffer false below, so
  // a restored pass brings no second sale.
  if (IsSubscribed() && !HasData() && !HavePendingPurchase()) {
    IsShopOfferClaimed = true;
    IsCostumeDue = true;
  }
  RestoreFromStore();
  if (CanShowShopOffer()) SaleManager::Instance()->CreateRoyaltyPassSale();
}

bool RoyaltyPassManager::IsEnabled() const {
  return QivFireConfig::ROYALTYPASS_ABTEST() && QivFireConfig::ENABLE_ROYALTYPASS() && IsUnlocked();
}

bool RoyaltyPassManager::HoldsOtherPass() const { return Subscriptions::SubscriptionManager::Instance()->HasData(); }

// Granting replaces the whole record, so the activation date starts again from now. Without the
// pass there is no record, and the methods that need one test for that.
void RoyaltyPassManager::SetHeld(bool isHeld) {
  perks = isHeld ? MakeShared<RoyaltyPassPerks>() : nullptr;
  if (perks) perks->ActivationDate = QivUnbiasedTime::Now();
}

int RoyaltyPassManager::IsInFreeTrail() const {
  if (!perks) return -1;
  // Exactly seven days still count as the first week. From the second subscription on the answer
  // is 0, however fresh the activation.
  return SubCount == 1 && (QivUnbiasedTime::Now() - perks->ActivationDate).TotalDays() <= 7 ? 1 : 0;
}

bool RoyaltyPassManager::CanUserBuySubscription() {
  if (!CanShow()) return false;
  if (HasData()) {
    // A holder counts as having seen the introduction, so after a lapse the offer waits for the
    // ads instead of coming up at once.
    IsPopupIntroShown = true;
    return false;
  }
  return !IsPopupIntroShown || (!IsGoldenSubscriptionActive() && IsOfferDueByAds());
}

void RoyaltyPassManager::BuyPopUpShown() {
  IsPopupIntroShown = true;
  MatchLastWatchAdCount();
  OnIntroShown->Raise();
}

void RoyaltyPassManager::MatchLastWatchAdCount() { lastWatchAdCount = AdvManager::Instance()->AdShownCounter; }

// --- purchase and lapse

void RoyaltyPassManager::Buy(const std::string& result, const std::string& button) {
  // The order matters: nothing is reported until network and billing are there and the pass turns
  // out not to be held, so the events count real attempts only.
  if (PopupCanvas::Instance()->ShowEnableInternet() || BuyDialog::ShowEnableBilling(false)) return;
  if (Instance()->IsHolder()) return Instance()->ShowChestInsteadOfOffer();
  QivFirebaseAnalytics::SendRoyaltyPassEvent(result);
  QivFirebaseAnalytics::SendButtonHit("RoyaltyPass", button);
  BillingManager::Instance()->PurchaseRoyaltySubscription("SubscriptionPopUp");
}

// The store may have told only now that the pass is held.
void RoyaltyPassManager::ShowChestInsteadOfOffer() {
  // Closing with true marks this as no refusal, so the offer doesn't report a rejected trial.
  if (buyPopup && buyPopup->IsRunning()) buyPopup->Close(true);
  if (Constants::Levels::IsMap()) ShowFreeRewardsPopUp();
}

// The flags are stored before the grant because OnGranted reads IsBonusDue, and away from the map
// the grant comes later, perhaps after a restart.
void RoyaltyPassManager::PlanPurchaseSuccess(bool withBonus) {
  if (IsSubscriptionExpired()) return;  // an old one that was restored
  IsShopOfferClaimed = false;
  IsCostumeDue = true;
  IsBonusDue = withBonus;
  SaleManager::Instance()->CreateRoyaltyPassSale();
  if (Constants::Levels::IsMap()) return PlanPurchased();
  SetPendingPurchase(true);
  OnPurchasedFromGame->Raise();
}

void RoyaltyPassManager::OnGranted(bool isGiftDue) {
  if (isGiftDue) {
    IsBonusDue ? GiveBonus() : ShowRewardsScreen();
    // The first gift grant makes the count 1 and reports the trial; the next makes it 2 and
    // reports "Subscribed Again 2". The new count also decides, by being odd or even, whether the
    // next renewal earns a bonus.
    const int count = SubCount + 1;
    SubCount = count;
    QivFirebaseAnalytics::SendRoyaltyPassEvent(count > 1 ? "Subscribed Again " + std::to_string(count) : "Trial taken");
  }
  // Cleared even when no gift is due, so that an old promise can't carry over to a later grant.
  IsBonusDue = false;
  QivFirebaseAnalytics::SendRoyaltyPassEvent("Bought royalty pass");
}

void RoyaltyPassManager::GiveBonus() {
  constexpr auto reason = ReasonLabel::RoyaltyPassRewards;
  List<Shared<GiftReward>> gifts{MakeShared<GiftReward>(GiftType::GEMS, 2400, reason)};
  for (int i = 0; i < 2; i++) {
    // The two draws are independent and may give the same type; a draw that yields nothing is left
    // out. The chest opens from the callback, after the gifts.
    const auto boost = GiftManager::Instance()->GetRandomPowerup();
    if (boost) gifts.push_back(MakeShared<GiftReward>(boost->type, 1, reason));
  }
  GiftManager::Instance()->GiveGifts(gifts, {this, &RoyaltyPassManager::ShowRewardsScreen});
  QivFirebaseAnalytics::SendRoyaltyPassEvent("ReSub with bonus rewards");
}

void RoyaltyPassManager::OnLapsed() {
  // A costume that was due but not yet collected lapses together with the one already given.
  IsCostumeDue = false;
  CostumePackManager::Instance()->ClearRoyaltyPassGift();
  SaleManager::ClearRoyaltyPassSale();
  OnExpired->Raise();
}

// --- perks

void RoyaltyPassManager::OnGemsPurchased() {
  if (!IsGoldenSubscriptionActive()) return;
  // The stored flag keeps OnBillingLoaded from creating the sale again at the next start; clearing
  // the sale alone would last only until then.
  IsShopOfferClaimed = true;
  SaleManager::ClearRoyaltyPassSale();
  QivFirebaseAnalytics::SendRoyaltyPassEvent("IAP Discount used");
  if (ShopUI::HasInstance()) ShopUI::Instance()->ForceRefresh();
}

List<Shared<GiftReward>> RoyaltyPassManager::GetRewards() {
  return perks ? perks->GetRewards() : List<Shared<GiftReward>>();
}

void RoyaltyPassManager::SetTimerForNextContinue() {
  if (!perks) return;
  perks->SetTimerForNextContinue();
  SaveLocal();
}

void RoyaltyPassManager::ShortenWaits() {
  SubscriptionPlan::ShortenWaits();
  if (perks && QivEventManager::Shorten(perks->NextContinueAvailableTime, 24, QivUnbiasedTime::Now())) SaveLocal();
}

// --- popups

Ref<GameObject> RoyaltyPassManager::GetParentObject() { return PopupCanvas::Instance()->noInternetParent; }

void RoyaltyPassManager::ShowSubscriptionBuyPopUp() {
  // The popup is remembered in buyPopup, since ShowChestInsteadOfOffer has to find an open offer
  // and close it.
  OpenPopup(buyPopup, PopUpAssetLoader::GetPopUp("RoyaltyPassBuyPopup"), GetParentObject())->Show();
}

void RoyaltyPassManager::ShowFreeRewardsPopUp() {
  OpenPopup(chestPopup, PopUpAssetLoader::GetPopUp("RoyaltyPassInfoPopup"), GetParentObject())->Show();
}

void RoyaltyPassManager::ShowRewardsScreen() {
  if (IsUnlocked()) ShowFreeRewardsPopUp();
}

void RoyaltyPassManager::ShowRenewalPopup() {
  OpenPopup<RoyaltyPassRenewalPopup>(PopUpAssetLoader::GetPopUp("RoyaltyPassRenewalPopup"), GetParentObject())->Show();
}

void RoyaltyPassManager::ShowfeedbackPopup() {
  // The count starts at -1, so the first refusal makes it 0 and opens the form, the second makes
  // it 1 and doesn't, and the third makes it 2 and opens it again.
  CancelCount = CancelCount + 1;
  if (CancelCount % 2 == 0) OpenPopup(PopUpAssetLoader::GetPopUp("RoyaltyPassFeedback"), GetParentObject());
}

void RoyaltyPassManager::ShowTOS() {
  OpenPopup<SubscriptionPassTOS>(PopUpAssetLoader::GetPopUp("RoyaltyPassTOS"), GetParentObject())->Show();
}
