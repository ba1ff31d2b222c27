#pragma once

#include <utility>

// What a number stands for when it lies in a range; both ends belong to it.
template <class TBound, class TRes>
struct QivBetween {
  constexpr QivBetween(TRes value, TBound lower, TBound upper)
      : Upper(std::move(upper)), Lower(std::move(lower)), Value(std::move(value)) {}

  TBound Upper;
  TBound Lower;
  TRes Value;
};
