/*
 * Builds the record of one run and judges it by the manager's clock. Dates cover the whole
 * weekend, while IsEventEnded can end the event earlier.
 */
#include "events/wager/WagerEventData.h"

#include "devtools/EnhancedDebugTool.h"
#include "economy/Amounts.h"
#include "events/wager/WagerEventManager.h"

void WagerEventData::Describe(Members<WagerEventData>& members) {
  members("StartTime", &WagerEventData::StartTime);
  members("EndTime", &WagerEventData::EndTime);
  members("CurrentLevel", &WagerEventData::CurrentLevel);
  members("MaxLevel", &WagerEventData::MaxLevel);
  members("Attempts", &WagerEventData::Attempts);
  members("Multiplier", &WagerEventData::Multiplier);
  members("EntryCost", &WagerEventData::EntryCost);
  members("EndPopupShown", &WagerEventData::EndPopupShown);
  members("CoolDownPopupShown", &WagerEventData::CoolDownPopupShown);
  members("IntroShowed", &WagerEventData::IntroShowed);
  members("Entered", &WagerEventData::Entered);
  members("PiggyCoinAvailable", &WagerEventData::PiggyCoinAvailable);
  members("CoolDown", &WagerEventData::CoolDown);
  members("IsEventEnded", &WagerEventData::IsEventEnded);
}

WagerEventData::WagerEventData(int levels, int multiplier, int entryCost) {
  const DateTime today = WagerEventManager::Now().Date();
  const Weekday day = EnhancedDebugTool::TestWager ? Weekday::Saturday : today.DayOfWeek();
  // On a weekday the fields keep their defaults; WagerEventManager::Init drops such a record by
  // its MaxLevel of 0.
  if (day != Weekday::Saturday && day != Weekday::Sunday) return;
  StartTime = day == Weekday::Saturday ? today : today.AddDays(-1);
  // A run made on Sunday the 8th starts on Saturday the 7th at 00:00:00 and ends on the 8th at
  // 23:59:59, just like one made on Saturday.
  EndTime = StartTime.AddDays(2).AddSeconds(-1);
  CurrentLevel = 1;
  MaxLevel = levels;
  Multiplier = multiplier;
  EntryCost = entryCost;
}

bool WagerEventData::IsLive() const {
  const DateTime now = WagerEventManager::Now();
  return StartTime < now && now < EndTime && !IsEventEnded;
}

bool WagerEventData::IsEventOver() const { return WagerEventManager::Now() > EndTime; }

// Multiplies in 64 bits, as the product may not fit an int before ToAmount converts it.
void WagerEventData::MigrateToNewEconomy() { EntryCost = ToAmount(int64_t{EntryCost} * gemsPerCoin); }
