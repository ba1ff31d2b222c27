#pragma once

#include "engine/base/Lists.h"
#include "engine/culture/DateTime.h"

template <class T>
class Members;

// One coin bonanza. Its dates are UTC of the trusted clock.
struct CoinBonanzaEventData {
  static void Describe(Members<CoinBonanzaEventData>& members);

  DateTime StartTime, EndTime;
  Dictionary<int, int> LevelCoinsMap;  // by the level that their win unlocked
  int NotificationId = -1;

  bool IsLive() const;
  int TotalCollectedCoins() const;
  TimeSpan TotalTimePassed() const;
  void MigrateToNewEconomy();
};
