#pragma once

#include "rewards/GiftReward.h"

// What the tiers of a season give. Each call makes new records, ready to be given.
class TP_Constants {
 public:
  static constexpr int InfiniteLivesInMinutes = 30;

  static List<Shared<GiftReward>> FreeRewards(int tier) { return Rewards(tier, false); }
  // Those of tier 0 come with the purchase.
  static List<Shared<GiftReward>> PaidRewards(int tier) { return Rewards(tier, true); }
  static List<Shared<GiftReward>> Rewards(int tier, bool paid);
  static std::string GetSeasonName(int monthId);

 private:
  // Players who have begun the season before level 90 don't get the cleavers yet.
  static bool GivesThunder();
};
