/*
 * Holds the dates of one bonanza and its coins per level, and derives from them whether it runs
 * and what it has brought.
 */
#include "events/bonanza/CoinBonanzaEventData.h"

#include "core/time/QivUnbiasedTime.h"
#include "economy/Amounts.h"

void CoinBonanzaEventData::Describe(Members<CoinBonanzaEventData>& members) {
  members("StartTime", &CoinBonanzaEventData::StartTime);
  members("EndTime", &CoinBonanzaEventData::EndTime);
  members("LevelCoinsMap", &CoinBonanzaEventData::LevelCoinsMap);
  members("NotificationId", &CoinBonanzaEventData::NotificationId);
}

bool CoinBonanzaEventData::IsLive() const {
  const DateTime now = QivUnbiasedTime::UtcNow();
  // Both ends are exclusive.
  return StartTime < now && now < EndTime;
}

int CoinBonanzaEventData::TotalCollectedCoins() const {
  int total = 0;
  for (const auto& [level, coins] : LevelCoinsMap) total = AddAmounts(total, coins);
  return total;
}

TimeSpan CoinBonanzaEventData::TotalTimePassed() const { return QivUnbiasedTime::UtcNow() - StartTime; }

void CoinBonanzaEventData::MigrateToNewEconomy() {
  // The product is formed in 64 bits, so that it can't overflow an int before ToAmount. A second
  // run on the same record would multiply again.
  for (const auto& [level, coins] : LevelCoinsMap) LevelCoinsMap[level] = ToAmount(int64_t{coins} * gemsPerCoin);
}
