#pragma once

#include "engine/culture/DateTime.h"

template <class T>
class Members;

// One flower harvest and the rest after it. Its dates are the trusted clock's local time.
struct FlowerHarvestSaveData {
  static void Describe(Members<FlowerHarvestSaveData>& members);

  DateTime StartTime, EndTime, CooldownEndTime;
  bool IseventEndNotified = false;  // the player has seen the result
  int NotificationID = 0;
  float CoinsAvailable = 0;
  float WaterAvailable = 0;
  DateTime LogoutTime = DateTime::Max();  // when the player last left during the event
  bool CanShowTutorial = false;
  DateTime SettledUntil;  // coins and water are as of this moment, so that no absence is charged twice

  bool IsEventLive() const { return GetRemainingTime() >= TimeSpan(); }
  bool IsEventOver() const;  // its rest too
  TimeSpan GetRemainingTime() const;
};
