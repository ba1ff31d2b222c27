/*
 * Holds what one workshop must remember: snowballs, presents, reminder numbers and dates. Its two
 * state questions are derived from the dates and one flag.
 */
#pragma once

#include "engine/base/Lists.h"
#include "engine/culture/DateTime.h"

template <class T>
class Members;
struct GiftReward;

// One December of Santa's workshop. Its dates are the trusted clock's local time.
struct SW_PlayerProgress {
  static void Describe(Members<SW_PlayerProgress>& members);

  SW_PlayerProgress() = default;
  SW_PlayerProgress(DateTime start, DateTime end) : StartTime(start), EndTime(end) {}

  int totalSnowballsCollected = 0;
  // The highest tier reached, counted from 0; -1 means none, so the next to unlock is 0.
  int currentUnlockedTier = -1;
  List<int> collectedRewardsTiers, unLockedRewardsTiers;
  List<int> NotificationIds;
  DateTime StartTime, EndTime;
  DateTime lastRewardCollectTime;  // of the daily snowballs
  bool IsAllRewardsCollected = false;

  bool IsEventOver() const { return GetRemainingTime() < TimeSpan(); }
  // Not simply the opposite of IsEventOver: with all presents taken, a workshop is neither live
  // nor over until EndTime passes.
  bool IsEventLive() const { return !IsAllRewardsCollected && !IsEventOver(); }
  TimeSpan GetRemainingTime() const;
};

struct SW_Constants {
  static List<Shared<GiftReward>> SW_Rewards(int tier);
};
