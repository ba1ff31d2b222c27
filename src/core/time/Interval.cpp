/*
 * Builds ranges of numbers and dates; one whose end lies before its start is logged but kept, and
 * its Contains is then false for whatever value is asked.
 */
#include "core/time/Interval.h"

#include "core/time/QivUnbiasedTime.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "engine/culture/Culture.h"

namespace {

template <class T>
void Check(T start, T end) {
  if (end < start) QivLog::Error(Culture::Device().Format("Invalid interval: ({0},{1})", start, end));
}

}  // namespace

Interval::Interval(int start, int end) : start(start), end(end) { Check(start, end); }

// The check sees the rounded ends: 2.5 and 3.5 become 2 and 4.
Interval::Interval(float start, float end) : Interval(RoundToInt(start), RoundToInt(end)) {}

// Range leaves out its upper bound, hence the + 1: from 3 to 5 it draws 3, 4 or 5.
int Interval::PickRandom() const { return Random::Range(start, end + 1); }

DateInterval::DateInterval(DateTime start, DateTime end) : start(start), end(end) { Check(start, end); }

DateInterval::DateInterval(int startYear, int startMonth, int startDate, int endYear, int endMonth, int endDate)
    : DateInterval(DateTime(startYear, startMonth, startDate), DateTime(endYear, endMonth, endDate, 23, 59, 59)) {}

bool DateInterval::IsLive() const { return Contains(QivUnbiasedTime::Now()); }
