#pragma once

#include <array>

#include "engine/culture/DateTime.h"

// One run of the love tale as it is stored: eight levels, three lives and three gift boxes within a window of time.
struct LoveTaleModel {
  static void Describe(Members<LoveTaleModel>& members);

  std::array<int32_t, 8> levels{};                  // 1 once it is cleared
  std::array<int32_t, 3> rewardStages{};            // 1 once the box was opened
  std::array<int32_t, 3> rewardMilestone{3, 6, 8};  // the cleared levels at which each box opens
  int32_t currentLevelIndex = 0;                    // of the next level to play
  int32_t currentRewardIndex = 0;
  int32_t totalPendingLife = 3;
  int32_t currentRound = 0;                  // rounds cleared in all runs
  int32_t numberOfToundWithoutClearing = 0;  // restarts of this run
  int32_t videoAdCounter = 0;
  bool IsIntroShown = false;
  bool IsEventFailedShown = false;
  bool IsMapVisted = false;
  bool IsEventEnd = false;
  bool IsEventStarted = false;
  bool IsLevelWon = false;                                 // the level that is played, whose end is still to come
  bool IsRoundCounted = false;                             // the clear has been added to currentRound
  DateTime StartTime, EndTime, WaitTimeForNextAppearance;  // UTC of the trusted clock
  DateTime AdCoolDownEnd;                                  // its local time

  std::array<int32_t, 3> GetRewardStages() const { return rewardStages; }
  std::array<int32_t, 3> GetRewardMileStone() const { return rewardMilestone; }
  int GetClearedCount() const;
  int GetPendingLifes() const { return std::clamp(totalPendingLife, 0, 3); }
  // Of the box that is due, or -1.
  int GetGiftIndex() const;
  bool IsGiftAvailable() const { return GetGiftIndex() >= 0; }
  bool IsAllRewardGiven() const;
};
