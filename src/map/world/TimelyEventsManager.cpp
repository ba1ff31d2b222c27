/*
 * Keeps the time at which each bonus is ready, in a table that is filled on first use. ResetTime
 * changes table and storage together, so the wait outlasts the session.
 */
#include "map/world/TimelyEventsManager.h"

#include <optional>

#include "core/storage/QivPlayerPrefs.h"
#include "core/time/QivUnbiasedTime.h"

static Static<std::optional<std::array<TimelyEventsManager::BonusEventState, 2>>> bonusEventInfo;

std::array<TimelyEventsManager::BonusEventState, 2>& TimelyEventsManager::BonusEventInfo() {
  auto& states = *bonusEventInfo;
  if (states) return *states;
  const DateTime now = QivUnbiasedTime::Now();
  // The rows must follow the order of BonusEvents, whose value is the index in StateOf.
  states = {{{BonusEvents::None, 0, now},
             {BonusEvents::Life, 1, QivPlayerPrefs::GetDate(LIFE_KEY, now), LIFE_KEY, LIFE_TIME}}};
  return *states;
}

bool TimelyEventsManager::CheckVisibility(BonusEvents bonusEvent) {
  if (bonusEvent == BonusEvents::None) return true;
  const DateTime ready = GetNextFireTime(bonusEvent);
  return ready <= QivUnbiasedTime::Now();
}

void TimelyEventsManager::ResetTime(BonusEvents bonusEvent) {
  BonusEventState& state = StateOf(bonusEvent);
  state.nextTime = QivUnbiasedTime::Now() + TimeSpan::FromSeconds(state.refreshDelayInSeconds);
  // None has no key and is not stored.
  if (state.key) QivPlayerPrefs::SetDate(state.key, state.nextTime);
}
