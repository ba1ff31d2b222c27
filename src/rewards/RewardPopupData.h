#pragma once

enum class GiftType;

// A reward that a push message has brought, as it waits for the player.
struct RewardPopupData {
  bool isChest = false;            // comes out of a chest
  bool isInventoryReward = false;  // goes straight to the player's things
  bool isInGameReward = false;     // neither of the two
  bool isChallengeTask = false;    // is earned first: TIMER and LEVELS say in how many minutes and levels
  bool isDiscountCouponReward = false;
  Dictionary<GiftType, int> rewards;

  // It has something to give, and a challenge can be won.
  bool IsWorthKeeping() const;

  static void Describe(Members<RewardPopupData>& members);
};
