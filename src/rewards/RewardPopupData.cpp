#include "rewards/RewardPopupData.h"

#include "rewards/GiftReward.h"

void RewardPopupData::Describe(Members<RewardPopupData>& members) {
  members("isChest", &RewardPopupData::isChest);
  members("isInventoryReward", &RewardPopupData::isInventoryReward);
  members("isInGameReward", &RewardPopupData::isInGameReward);
  members("isChallengeTask", &RewardPopupData::isChallengeTask);
  members("isDiscountCouponReward", &RewardPopupData::isDiscountCouponReward);
  members("rewards", &RewardPopupData::rewards);
}
