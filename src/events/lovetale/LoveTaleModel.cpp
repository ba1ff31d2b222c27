/*
 * Names the stored fields of a run and answers questions about its progress. Two counts of
 * progress live side by side: the levels array, from which GetClearedCount works, and
 * currentLevelIndex, which decides when a box is due. Whoever changes one must keep the other in
 * step.
 */
#include "events/lovetale/LoveTaleModel.h"

void LoveTaleModel::Describe(Members<LoveTaleModel>& members) {
  // The quoted names, odd spellings included, are what the fields are known by; data written under
  // one spelling won't match another.
  members("levels", &LoveTaleModel::levels);
  members("rewardStages", &LoveTaleModel::rewardStages);
  members("rewardMilestone", &LoveTaleModel::rewardMilestone);
  members("currentLevelIndex", &LoveTaleModel::currentLevelIndex);
  members("currentRewardIndex", &LoveTaleModel::currentRewardIndex);
  members("totalPendingLife", &LoveTaleModel::totalPendingLife);
  members("currentRound", &LoveTaleModel::currentRound);
  members("numberOfToundWithoutClearing", &LoveTaleModel::numberOfToundWithoutClearing);
  members("videoAdCounter", &LoveTaleModel::videoAdCounter);
  members("IsIntroShown", &LoveTaleModel::IsIntroShown);
  members("IsEventFailedShown", &LoveTaleModel::IsEventFailedShown);
  members("IsMapVisted", &LoveTaleModel::IsMapVisted);
  members("IsEventEnd", &LoveTaleModel::IsEventEnd);
  members("IsEventStarted", &LoveTaleModel::IsEventStarted);
  members("IsLevelWon", &LoveTaleModel::IsLevelWon).NotDefault();
  members("IsRoundCounted", &LoveTaleModel::IsRoundCounted).NotDefault();
  members("StartTime", &LoveTaleModel::StartTime);
  members("EndTime", &LoveTaleModel::EndTime);
  members("WaitTimeForNextAppearance", &LoveTaleModel::WaitTimeForNextAppearance);
  members("AdCoolDownEnd", &LoveTaleModel::AdCoolDownEnd);
  members.Computed("GetRewardStages", &LoveTaleModel::GetRewardStages);
  members.Computed("GetRewardMileStone", &LoveTaleModel::GetRewardMileStone);
}

// Counts entries above 0 wherever they stand, so {1, 1, 0, 1, 0, 0, 0, 0} gives 3.
int LoveTaleModel::GetClearedCount() const {
  return static_cast<int>(std::count_if(levels.begin(), levels.end(), [](int cleared) { return cleared > 0; }));
}

int LoveTaleModel::GetGiftIndex() const {
  for (size_t i = 0; i < rewardStages.size(); i++) {
    // The earliest unopened box wins. With milestones 3, 6 and 8, index 6 and stages {1, 0, 0},
    // the first box is passed over and the result is 1; at index 5 it would be -1. At index 8 with
    // none opened, the boxes come due as 0, 1 and 2, each after the one before is marked.
    if (currentLevelIndex >= rewardMilestone[i] && rewardStages[i] == 0) return static_cast<int>(i);
  }
  return -1;
}

bool LoveTaleModel::IsAllRewardGiven() const {
  // Looks at the boxes alone, not at how many levels are cleared.
  return std::none_of(rewardStages.begin(), rewardStages.end(), [](int opened) { return opened == 0; });
}
