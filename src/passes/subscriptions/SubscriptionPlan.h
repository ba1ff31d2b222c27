#pragma once

#include <array>

#include "core/storage/StoredValue.h"
#include "events/timed/Reminder.h"
#include "passes/subscriptions/SubscriptionPerks.h"

// What the weekly pass and the royalty pass have in common. Whether a subscription runs is always asked of the store;
// a record says only that the player holds the pass, and when its next gift is due. Nobody is offered both.
class SubscriptionPlan {
 public:
  using Notify = void (LocalNotifications::*)(int delay, Reminder::Posted posted);
  struct Terms {
    const char* productId;
    const char *expiryShownKey, *adCountKey, *pendingKey;
    std::array<Notify, 3> invitations;  // on Monday, Wednesday and Friday
    Notify giftReminder;
  };

  explicit SubscriptionPlan(const Terms& terms);
  virtual ~SubscriptionPlan() = default;

  const StoredValue<bool> IsPopupExpiredShown;  // of the present lapse
  bool CanSyncDataToServer = false;
  void EnableDataSyncing() { CanSyncDataToServer = true; }

  // There is one trial for both passes.
  static bool IsfreeTrialUsed() { return freeTrialUsed; }
  static void SetFreeTrialUsed() { freeTrialUsed = true; }

  // All three are false while the store is away.
  bool IsSubscriptionActive() const;
  bool IsSubscriptionExpired() const;
  bool IsNotSubscribed() const;
  bool IsSubscribed() const { return IsSubscriptionActive() && !IsSubscriptionExpired(); }
  bool IsGoldenSubscriptionActive() const;
  // For offers, invitations and ads: until the store has answered, the stored record counts. Gifts don't rest on it.
  bool IsHolder() const;

  bool HasData() const { return Perks() != nullptr; }
  virtual bool IsEnabled() const = 0;
  // The makers may move its level: whoever has had a pass keeps it and can renew it, though a new phone shows it only
  // after the first lessons.
  bool IsUnlocked() const;
  // A holder keeps the pass, whichever one is on offer.
  bool CanShow() const { return HasData() || (!HoldsOtherPass() && IsEnabled()); }
  bool IsFreeRewardDue() const { return HasData() && Perks()->FreeRewardsReady(); }
  bool IsFreeRewardReady() const { return IsFreeRewardDue() && IsSubscribed(); }
  TimeSpan GetDailyRemainingTime() const;

  // At an arrival on the map: a grant, a lapse, the offer or the day's gift.
  bool ShowWhatIsDue();
  // Each asks only once for a number of ads that the player has seen.
  virtual bool CanUserBuySubscription() = 0;
  bool CanShowBuyPopUp() { return CanUserBuySubscription(); }
  // Takes the pass away when it says yes.
  bool CanShowExpiryPopUp();
  void ShowSubscriptionExpiryPopUp();
  void ShowSpecificPopupForBtn();
  virtual void ShowSubscriptionBuyPopUp() = 0;
  virtual void ShowFreeRewardsPopUp() = 0;
  virtual void BuyPopUpShown() = 0;

  // What is bought away from the map is granted at the next arrival.
  bool HavePendingPurchase() const;
  void SetPendingPurchase(bool isPending) { pendingPurchase = isPending; }
  void PlanPurchased();
  void FreeRewardsCollected();
  virtual void ShortenWaits();
  virtual void SaveLocal() = 0;

 protected:
  virtual SubscriptionPerks* Perks() const = 0;
  virtual void SetHeld(bool isHeld) = 0;  // a fresh record, or none
  virtual bool HoldsOtherPass() const = 0;
  // With a fresh record. Whoever has had today's gift already gets no second one.
  virtual void OnGranted(bool isGiftDue) = 0;
  virtual void TellPurchased() = 0;
  virtual void OnLapsed() = 0;
  virtual void ShowRenewalPopup() = 0;
  virtual void OnBillingLoaded() = 0;

  // Both managers are there by the time that these run.
  void StartPlan();
  // The pass comes back by itself on another device.
  void RestoreFromStore();
  // Whether the player has seen another fifth ad since this was last asked.
  bool IsOfferDueByAds();

  const StoredValue<int> lastWatchAdCount;  // -1 before the first time

 private:
  void BuyGoldenPlan();
  void HoldAfresh();

  // Who has no pass is invited, and who has one hears of the next gift.
  void PlanReminders();
  Reminder MakeInvitation(size_t which);
  Reminder::Call GiftCall() const;

  static constexpr StoredValue<bool> freeTrialUsed{"isfreetrailused", false};

  Terms terms;
  const StoredValue<bool> pendingPurchase;
  std::array<Reminder, 3> invitations = {MakeInvitation(0), MakeInvitation(1), MakeInvitation(2)};
  Reminder giftReminder{[this] { return GiftCall(); }};
};
