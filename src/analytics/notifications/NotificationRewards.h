#pragma once

#include "rewards/RewardPopupData.h"

// Reads the line in which a push message promises a reward: "CHEST: 3 BOMB, 2 FIREBALL", "Inventory: 5 GEMS",
// "Challenge: 10 TIMER, 3 LEVELS, 5 BOMB" or just "BOMB".
class NotificationRewardExtractor {
 public:
  // None for a text that is no reward.
  static Shared<RewardPopupData> ProcessRewardString(const std::string& input);
};

// What came along with the push message whose tap started the game.
class PushNotificationHandler {
 public:
  static void Init(const std::string& rewardKey, const Action<const std::string&>& onComplete);
};

// Boosts that the player can't use yet become gems. Takes and gives the stored text of a RewardPopupData.
class RewardsSwapToGems {
 public:
  static std::string Check(const std::string& rewardPopupData);
};
