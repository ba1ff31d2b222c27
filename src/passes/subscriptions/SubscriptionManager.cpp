/*
 * Binds the shared plan rules to one product, the weekly pass, and decides when it is offered,
 * what a grant or daily gift does and which popup opens. The record in perks says whether the pass
 * is held: the base class reads it through Perks() and replaces it through SetHeld(). Init loads
 * that record before it waits for billing, because the restore that follows creates a new one only
 * where none exists. Popups come back here to collect gems, and the static events tell them of a
 * purchase.
 */
#include "passes/subscriptions/SubscriptionManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "config/QivFireConfig.h"
#include "core/Constants.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/store/BillingManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionPassPopups.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace Subscriptions {

SubscriptionManager::SubscriptionManager()
    : SubscriptionPlan({.productId = ProductIds::WEEKLY_PASS,
                        .expiryShownKey = "SubscriptionManager.PlanRenewalDay",
                        .adCountKey = "SubscriptionManager.LastWatchAdCount",
                        .pendingKey = "havependingpurchase",
                        .invitations = {&LocalNotifications::RemindToBecomeVipOnMonday,
                                        &LocalNotifications::RemindToBecomeVipOnWednesday,
                                        &LocalNotifications::RemindToBecomeVipOnFriday},
                        .giftReminder = &LocalNotifications::RemindToGetVipRewards}) {}

void SubscriptionManager::Init() {
  perks.Load();
  BillingManager::BillingLoaded->AddOnce(this, &SubscriptionManager::OnBillingLoaded);
}

// AddOnce keeps its handler until the event fires, so one that is still waiting has to be taken
// off before this object goes.
void SubscriptionManager::OnDestroyed() {
  BillingManager::BillingLoaded->Remove(this, &SubscriptionManager::OnBillingLoaded);
}

// While the royalty test is on, this pass isn't offered. CanShow() still lets somebody through who
// already has a record.
bool SubscriptionManager::IsEnabled() const {
  return !QivFireConfig::ROYALTYPASS_ABTEST() && QivFireConfig::ENABLE_SUBSCRIPTIONS() && IsUnlocked();
}

bool SubscriptionManager::HoldsOtherPass() const { return RoyaltyPassManager::Instance()->HasData(); }

// Holding again replaces the old record, and its gift time with it. A caller that needs that time
// must read it first.
void SubscriptionManager::SetHeld(bool isHeld) { perks = isHeld ? MakeShared<SubscriptionPerks>() : nullptr; }

bool SubscriptionManager::CanUserBuySubscription() {
  if (!CanShow() || IsHolder()) return false;
  // Read before IsOfferDueByAds(), which overwrites the count. With -1 stored and 3 ads seen, that
  // call stores 3 and says no, but the first chance still brings the offer; asked again at 3 ads,
  // both say no.
  const bool isFirstChance = lastWatchAdCount == -1;
  return IsOfferDueByAds() || isFirstChance;
}

void SubscriptionManager::PlanPurchaseSuccess() {
  // Away from the map only the flag is set, and ShowWhatIsDue() makes the grant from it later.
  Constants::Levels::IsMap() ? PlanPurchased() : SetPendingPurchase(true);
}

void SubscriptionManager::OnGranted(bool isGiftDue) {
  if (isGiftDue) ShowCongratsPopUp();
}

bool SubscriptionManager::CollectDailyGift(std::optional<Vector3> from, const Action<>& onAwarded) {
  if (!IsFreeRewardReady()) return false;
  // The timer moves and is saved before the gems are given, so a second tap finds nothing ready.
  // On false, onAwarded isn't called and the caller has to finish by itself.
  FreeRewardsCollected();
  QivFirebaseAnalytics::SendSubscriptionEvent("RewardGiven");
  const auto gems = MakeShared<GiftReward>(GiftType::GEMS, SubscriptionConstants::GoldenPlanFreeCoins,
                                           ReasonLabel::SubscriptionFreeRewards);
  GiftManager::Instance()->GiveGift(gems, from, onAwarded);
  return true;
}

void SubscriptionManager::DataRetrievedFromServer(const SubscriptionServerObject& data) {
  // The server can only add a used trial; a false from there leaves the local flag as it is.
  if (data.IsFreePassConsumed) SetFreeTrialUsed();
  SaveLocal();
}

// --- popups

Ref<GameObject> SubscriptionManager::GetParentObject() { return ShowAdPopup::Instance()->UIParent; }

void SubscriptionManager::ShowSubscriptionBuyPopUp() {
  OpenPopup(buyPopup, PopUpAssetLoader::GetPopUp("SubscriptionPassBuyPopup"), GetParentObject())->Show();
}

void SubscriptionManager::ShowFreeRewardsPopUp() {
  OpenPopup(giftPopup, PopUpAssetLoader::GetPopUp("SubscriptionPassInfoPopup"), GetParentObject())->Show();
}

void SubscriptionManager::ShowCongratsPopUp() {
  // Without a parent for popups the congratulations are skipped. The gift stays due, as only
  // collecting moves its timer.
  if (!ShowAdPopup::HasInstance()) return;
  OpenPopup<SubscriptionPassCongratsPopup>(PopUpAssetLoader::GetPopUp("SubscriptionPassCongratsPopup"),
                                           GetParentObject())
      ->Show();
}

void SubscriptionManager::ShowRenewalPopup() {
  OpenPopup<SubscriptionPassRenewalPopup>(PopUpAssetLoader::GetPopUp("SubscriptionPassRenewalPopup"), GetParentObject())
      ->Show();
}

void SubscriptionManager::ShowTOS() {
  OpenPopup<SubscriptionPassTOS>(PopUpAssetLoader::GetPopUp("SubscriptionPassTOS"), GetParentObject())->Show();
}

}  // namespace Subscriptions
