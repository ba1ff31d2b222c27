#pragma once

#include "engine/culture/DateTime.h"

// A range of whole numbers, both ends included.
struct Interval {
  Interval(int start, int end);
  // Rounded, halves to the even neighbour.
  Interval(float start, float end);

  int start;
  int end;

  int Size() const { return end - start; }
  bool Contains(int value) const { return start <= value && value <= end; }

  // Nothing in the game calls this yet.
  int PickRandom() const;
};

// A range of dates, both ends included.
struct DateInterval {
  DateInterval(DateTime start, DateTime end);
  // From the first moment of one day to the last second of another.
  DateInterval(int startYear, int startMonth, int startDate, int endYear, int endMonth, int endDate);

  DateTime start;
  DateTime end;

  bool Contains(DateTime value) const { return start <= value && value <= end; }
  // On the trusted clock.
  bool IsLive() const;
};
