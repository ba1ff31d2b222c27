#pragma once

#include "engine/culture/DateTime.h"

class QivTime {
 public:
  // Nothing in the game calls these yet.

  // Seconds since the start; with the time scale they are the game's own.
  static float getTime(bool timeScaleIndependent);
  // Milliseconds since the first moment of 1970 in UTC.
  static DateTime FromUnixTime(double unixMs);
  static double ToUnixTime(DateTime date);
};
