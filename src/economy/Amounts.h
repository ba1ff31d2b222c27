#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

// What a player owns is counted in 32 bits. It stops at the largest number and never wraps round.
constexpr int32_t ToAmount(int64_t value) {
  constexpr int64_t lowest = std::numeric_limits<int32_t>::min(), highest = std::numeric_limits<int32_t>::max();
  return static_cast<int32_t>(std::clamp(value, lowest, highest));
}

constexpr int32_t AddAmounts(int32_t held, int32_t added) { return ToAmount(int64_t{held} + added); }

// Many prices and prizes are given in coins, each worth so many gems.
constexpr int gemsPerCoin = 20;
