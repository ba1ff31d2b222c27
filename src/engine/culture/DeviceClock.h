#pragma once

#include "engine/culture/DateTime.h"

// The date, the time and the time zone of the player's device. No two reads give the same date.
//
// A run that is driven by hand starts at noon on 1 January 2024 in the zone of UTC. From there its clock moves with the
// game's real time, by one tick with each read, and by a test's hand; while the game is paused only the hand moves it.
class DeviceClock {
 public:
  static DateTime UtcNow();
  // What local time is ahead of UTC, in whole minutes.
  static TimeSpan ZoneOffset(DateTime date);

  // Each of these, too, leaves the clock driven by hand.
  static void DriveByHand();
  static void Set(DateTime now);
  static void Move(TimeSpan by);
  static void SetZone(TimeSpan offset);
  // Whether nothing but Set and Move changes the clock.
  static void HoldStill(bool still);

  // For the step.
  static void Advance(double real);
};
