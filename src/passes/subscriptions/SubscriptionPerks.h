#pragma once

#include "engine/culture/DateTime.h"
#include "rewards/GiftReward.h"

// The record of somebody who holds the weekly pass. Its times are local.
struct SubscriptionPerks {
  static void Describe(Members<SubscriptionPerks>& members);

  DateTime NextRewardAvailableTime;
  bool CanShowExpiry = true;

  bool FreeRewardsReady() const;
  void SetTimerForNextReward();
  TimeSpan GetTimerForNextRewardInSec() const;
};

// The same of the royalty pass. Nothing in the game calls ResetPerks yet.
struct RoyaltyPassPerks : SubscriptionPerks {
  static void Describe(Members<RoyaltyPassPerks>& members);

  DateTime NextContinueAvailableTime;
  DateTime ActivationDate;

  bool ContinueAvailable() const;
  void SetTimerForNextContinue();
  // Draws the next chest.
  List<Shared<GiftReward>> GetRewards();
  void ResetPerks() { NextRewardAvailableTime = NextContinueAvailableTime = DateTime::Min(); }

 private:
  bool alterReward = false;  // two groups of boosts take turns
};

namespace Subscriptions {

struct SubscriptionConstants {
  static constexpr int GoldenPlanFreeCoins = 300;

  // Nothing in the game calls this yet.
  static GiftType FreeBooster();

  // Nothing in the game reads these yet.
  static constexpr int SilverPlanFreeContinues = 1, GoldenPlanFreeContinues = 2;
  static constexpr int SilverPlanFreeCoins = 15;
  static constexpr int SilverPlanFreeBoosters = 1, GoldenPlanFreeBoosters = 2;
};

// What the cloud keeps of the subscriptions.
struct SubscriptionServerObject {
  static void Describe(Members<SubscriptionServerObject>& members);
  static Shared<SubscriptionServerObject> OfPlayer();

  bool IsFreePassConsumed = false;
};

}  // namespace Subscriptions
