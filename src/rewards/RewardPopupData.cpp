/*
 * Judges a pushed reward by its contents and lists its fields by name for storage.
 */
#include "rewards/RewardPopupData.h"

#include "rewards/GiftManager.h"

bool RewardPopupData::IsWorthKeeping() const {
  // ChallengeEventManager takes the minutes from one entry and the wins needed from the other.
  if (isChallengeTask && !(rewards.Contains(GiftType::TIMER) && rewards.Contains(GiftType::LEVELS))) return false;
  // A single gift that can be given is enough; an empty set gives false.
  return std::ranges::any_of(rewards, [](const auto& reward) { return GiftManager::CanGive(reward.first); });
}

void RewardPopupData::Describe(Members<RewardPopupData>& members) {
  members("isChest", &RewardPopupData::isChest);
  members("isInventoryReward", &RewardPopupData::isInventoryReward);
  members("isInGameReward", &RewardPopupData::isInGameReward);
  members("isChallengeTask", &RewardPopupData::isChallengeTask);
  members("isDiscountCouponReward", &RewardPopupData::isDiscountCouponReward);
  members("rewards", &RewardPopupData::rewards);
}
