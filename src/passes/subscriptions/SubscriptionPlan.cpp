/*
 * Carries a pass through its life: offer, purchase, daily gift, lapse and restore. The store says
 * whether a subscription runs and the record whether the pass is held, and the methods here bring
 * the two into line. ShowWhatIsDue() is the way in from the map, PlanPurchased() grants what was
 * bought, and RestoreFromStore() brings back a record without a purchase. After a grant, a
 * collected gift or a lapse the record is saved first and the reminders are planned again.
 */
#include "passes/subscriptions/SubscriptionPlan.h"

#include <limits>

#include "analytics/QivFirebaseAnalytics.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"

// The reminders made along with these members capture this, so a plan must stay at the same
// address for as long as it lives.
SubscriptionPlan::SubscriptionPlan(const Terms& terms)
    : IsPopupExpiredShown(terms.expiryShownKey, false),
      lastWatchAdCount(terms.adCountKey, -1),
      terms(terms),
      pendingPurchase(terms.pendingKey, false) {}

void SubscriptionPlan::StartPlan() { OnBillingLoaded(); }

// --- what the store says

bool SubscriptionPlan::IsSubscriptionActive() const {
  return BillingManager::IsBillingConnected() && BillingManager::IsSubscribedTo(terms.productId);
}

bool SubscriptionPlan::IsSubscriptionExpired() const {
  return BillingManager::IsBillingConnected() && BillingManager::IsSubscriptionExpired(terms.productId);
}

bool SubscriptionPlan::IsNotSubscribed() const {
  return BillingManager::IsBillingConnected() && BillingManager::IsNotSubscribedTo(terms.productId);
}

bool SubscriptionPlan::IsUnlocked() const {
  constexpr int lessonsEnd = 6;
  // Any trace of an earlier pass lowers the bar to level 6: with a used trial, level 5 is still
  // locked and level 6 is open, whatever the regular unlock says.
  const bool hasPaid = pendingPurchase || HasData() || IsfreeTrialUsed();
  return UnlockManager::Instance()->IsSubscriptionUnlocked() ||
         (hasPaid && UnlockManager::MaxLevelUnlocked() >= lessonsEnd);
}

bool SubscriptionPlan::IsGoldenSubscriptionActive() const { return IsSubscribed() && IsUnlocked(); }

bool SubscriptionPlan::IsHolder() const {
  return BillingManager::IsBillingConnected() ? IsSubscribed() : HasData() || pendingPurchase;
}

void SubscriptionPlan::RestoreFromStore() {
  if (!IsSubscribed()) return;
  SetFreeTrialUsed();
  // An existing record is left alone, as a fresh one would lose the time of its next gift. Unlike
  // a purchase, a restore brings no congratulations and raises no purchase event.
  if (!HasData()) {
    HoldAfresh();
    SaveLocal();
  }
  PlanReminders();
}

void SubscriptionPlan::HoldAfresh() {
  // Lets the next lapse be announced again.
  IsPopupExpiredShown = false;
  SetHeld(true);
  EnableDataSyncing();
}

// --- on the map

bool SubscriptionPlan::ShowWhatIsDue() {
  // One arrival shows one thing at most, and the order decides which. The checks for lapse and
  // offer change stored state when asked, so they must stay behind the cases that go before them.
  // False means that nothing was due.
  if (HavePendingPurchase()) {
    if (!BillingManager::IsBillingConnected()) return false;  // what was paid waits until the store can confirm it
    PlanPurchased();
    SetPendingPurchase(false);
  } else if (CanShowExpiryPopUp()) {
    ShowSubscriptionExpiryPopUp();
  } else if (CanShowBuyPopUp()) {
    ShowSubscriptionBuyPopUp();
    BuyPopUpShown();
  } else if (IsEnabled() && IsFreeRewardReady()) {
    ShowFreeRewardsPopUp();
  } else {
    return false;
  }
  return true;
}

bool SubscriptionPlan::IsOfferDueByAds() {
  const int ads = AdvManager::Instance()->AdShownCounter;
  if (ads == lastWatchAdCount) return false;
  // Stored whether or not the offer is due, so each count is judged once. From 9 to 10 ads the
  // answer is yes, asked again at 10 it is no, and at 11 it is no.
  lastWatchAdCount = ads;
  return ads % 5 == 0;
}

bool SubscriptionPlan::CanShowExpiryPopUp() {
  if (IsPopupExpiredShown || !HasData() || !IsUnlocked()) return false;
  // Both are false while the store is away, so being offline never costs anybody the pass.
  if (!IsSubscriptionExpired() && !IsNotSubscribed()) return false;
  // The record goes before the reminders are planned, because they ask whether the player is a
  // holder. A second call finds no record and says no, so a yes must be followed by the popup.
  SetHeld(false);
  SaveLocal();
  PlanReminders();
  OnLapsed();
  return true;
}

void SubscriptionPlan::ShowSubscriptionExpiryPopUp() {
  QivFirebaseAnalytics::SendSubscriptionCancelHit(terms.productId);
  IsPopupExpiredShown = true;
  ShowRenewalPopup();
}

void SubscriptionPlan::ShowSpecificPopupForBtn() {
  if (!IsUnlocked()) return;
  // The player asked for this himself, so the count of ads plays no part.
  IsHolder() ? ShowFreeRewardsPopUp() : ShowSubscriptionBuyPopUp();
}

// --- purchase and gifts

bool SubscriptionPlan::HavePendingPurchase() const { return pendingPurchase && IsUnlocked(); }

void SubscriptionPlan::PlanPurchased() {
  // Nothing is granted on the caller's word alone; the store has to confirm a running
  // subscription.
  if (!IsSubscribed()) return;
  BuyGoldenPlan();
  SetFreeTrialUsed();
  TellPurchased();
}

void SubscriptionPlan::BuyGoldenPlan() {
  // Must be worked out before HoldAfresh() throws the old record away. Somebody who took today's
  // gift at 10:00 and buys again at 15:00 has midnight as his next time, so none is due, and the
  // fresh record gets its timer set below.
  const bool isGiftDue = !HasData() || Perks()->NextRewardAvailableTime <= QivUnbiasedTime::Now();
  HoldAfresh();
  if (!isGiftDue) Perks()->SetTimerForNextReward();
  SaveLocal();
  PlanReminders();
  OnGranted(isGiftDue);
}

TimeSpan SubscriptionPlan::GetDailyRemainingTime() const {
  // The lowest value stands for having no record, and can't be mistaken for a real wait.
  return HasData() ? Perks()->GetTimerForNextRewardInSec() : TimeSpan(std::numeric_limits<int64_t>::min());
}

void SubscriptionPlan::FreeRewardsCollected() {
  if (!HasData()) return;
  Perks()->SetTimerForNextReward();
  SaveLocal();
  PlanReminders();
}

void SubscriptionPlan::ShortenWaits() {
  if (HasData() && QivEventManager::Shorten(Perks()->NextRewardAvailableTime, 24, QivUnbiasedTime::Now())) SaveLocal();
}

// --- reminders

void SubscriptionPlan::PlanReminders() {
  for (Reminder& invitation : invitations) invitation.Plan();
  giftReminder.Plan();
}

// On the next Monday, Wednesday and Friday, at the hour at which he plays.
Reminder SubscriptionPlan::MakeInvitation(size_t which) {
  // Runs when the reminder is planned, not here, so it sees the state of that moment. An empty
  // result means no invitation. The days must keep the order of terms.invitations, since one index
  // picks from both.
  return Reminder([this, which]() -> Reminder::Call {
    constexpr std::array days{Weekday::Monday, Weekday::Wednesday, Weekday::Friday};
    if (!CanShow() || IsHolder()) return {};
    const DateTime now = QivUnbiasedTime::Now();
    return {QivExtensions::NextDay(now, days.at(which)) - now, terms.invitations.at(which)};
  });
}

// A pass that has ended by then gives nothing more.
Reminder::Call SubscriptionPlan::GiftCall() const {
  const TimeSpan in = GetDailyRemainingTime();
  // Only a cancelled pass can be on its last gift. With the next gift in 10 hours and 8 hours
  // left, there is no reminder; with 12 hours left there is one.
  const bool isLast = BillingManager::IsSubscriptionCancelled(terms.productId) &&
                      BillingManager::GetRemainingTimeForSubscription(terms.productId) <= in;
  if (!IsHolder() || isLast) return {};
  return {in, terms.giftReminder};
}
