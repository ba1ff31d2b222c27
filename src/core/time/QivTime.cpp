/*
 * Converts between dates and milliseconds since 1970, and reads the engine's real or scaled clock.
 */
#include "core/time/QivTime.h"

#include <cmath>

#include "engine/world/Time.h"

namespace {

const DateTime unixStart(1970, 1, 1, DateKind::Utc);

}  // namespace

float QivTime::getTime(bool timeScaleIndependent) {
  return static_cast<float>(timeScaleIndependent ? Time::Real() : Time::Game());
}

// Negative values give dates before 1970; 1000 gives one second after it.
DateTime QivTime::FromUnixTime(double unixMs) { return unixStart + TimeSpan::FromMilliseconds(unixMs); }

// Halves go to the even neighbour.
double QivTime::ToUnixTime(DateTime date) { return std::nearbyint((date.ToUtc() - unixStart).TotalMilliseconds()); }
