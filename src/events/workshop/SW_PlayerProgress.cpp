/*
 * Gives the workshop's record its field names, its remaining time and the contents of its
 * presents. The names let the record be read and written by member, while SW_Rewards is a fixed
 * table that knows nothing of the player's progress.
 */
#include "events/workshop/SW_PlayerProgress.h"

#include "core/time/QivUnbiasedTime.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

void SW_PlayerProgress::Describe(Members<SW_PlayerProgress>& members) {
  members("totalSnowballsCollected", &SW_PlayerProgress::totalSnowballsCollected);
  members("currentUnlockedTier", &SW_PlayerProgress::currentUnlockedTier);
  members("collectedRewardsTiers", &SW_PlayerProgress::collectedRewardsTiers);
  members("unLockedRewardsTiers", &SW_PlayerProgress::unLockedRewardsTiers);
  members("NotificationIds", &SW_PlayerProgress::NotificationIds);
  members("StartTime", &SW_PlayerProgress::StartTime);
  members("EndTime", &SW_PlayerProgress::EndTime);
  members("lastRewardCollectTime", &SW_PlayerProgress::lastRewardCollectTime);
  members("IsAllRewardsCollected", &SW_PlayerProgress::IsAllRewardsCollected);
}

// Turns negative once EndTime has passed, which is what IsEventOver tests for.
TimeSpan SW_PlayerProgress::GetRemainingTime() const { return EndTime - QivUnbiasedTime::Now(); }

// Collects every row of the tier, so a present can hold several gifts: tier 0 gives 1 BOMB and 20
// GEMS, tier 1 just 3 COLORFUL. A tier without rows gives an empty list.
List<Shared<GiftReward>> SW_Constants::SW_Rewards(int tier) {
  using enum GiftType;
  constexpr struct {
    int tier;
    GiftType type;
    int quantity;
  } rows[] = {{0, BOMB, 1},  {0, GEMS, 20},    {1, COLORFUL, 3}, {2, THUNDER_BUBBLE, 2},
              {2, GEMS, 25}, {3, FIREBALL, 2}, {3, GEMS, 25}};
  List<Shared<GiftReward>> gifts;
  for (const auto& row : rows) {
    if (row.tier == tier)
      gifts.push_back(MakeShared<GiftReward>(row.type, row.quantity, ReasonLabel::SantaWorkshopReward));
  }
  return gifts;
}
