#pragma once

#include "core/QivSingleton.h"

struct GiftReward;

// A box that stands in place of a level's button.
struct QivMapAchievement {
  static constexpr const char* LockedAnim = "Idle";
  static constexpr const char* OpeningAnim = "Claimed";
  static constexpr const char* UnlockedAnim = "Reveal";

  int Level = 0;
  bool isGemBox = true;

  Shared<GiftReward> DrawReward() const;
};

// Which levels carry a box. None does until SpawnRewardBoxes has run. Nothing in the game calls that yet.
class QivMapAchievementManager : public QivSingleton<QivMapAchievementManager> {
 public:
  void SpawnRewardBoxes();
  static Shared<QivMapAchievement> RewardBoxAchievement(int level);
  static Shared<QivMapAchievement> GiftRewardBoxAchievement(int level);
  bool IsAchievementLevel(int level) const { return GetAchievement(level) != nullptr; }
  Shared<QivMapAchievement> GetAchievement(int level) const { return achievements.Get(level); }

 private:
  Dictionary<int, Shared<QivMapAchievement>> achievements;  // by level
};
