#pragma once

#include <array>

#include "engine/culture/DateTime.h"

// Bonuses that are ready again some time after they were taken. Nothing in the game calls CheckVisibility or ResetTime
// yet.
class TimelyEventsManager {
 public:
  enum class BonusEvents { None, Life };

  struct BonusEventState {
    BonusEvents eventName = BonusEvents::None;
    int numCoins = 0;
    DateTime nextTime;  // when it is ready
    const char* key = nullptr;
    float refreshDelayInSeconds = 0;
  };

  static constexpr float LIFE_TIME = 1000;
  static constexpr const char* LIFE_KEY = "LIFE_KEY";

  // By event.
  static std::array<BonusEventState, 2>& BonusEventInfo();
  static DateTime GetNextFireTime(BonusEvents bonusEvent) { return StateOf(bonusEvent).nextTime; }
  static bool CheckVisibility(BonusEvents bonusEvent);
  // It was taken.
  static void ResetTime(BonusEvents bonusEvent);

 private:
  static BonusEventState& StateOf(BonusEvents bonusEvent) { return BonusEventInfo()[static_cast<size_t>(bonusEvent)]; }
};
