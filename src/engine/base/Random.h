#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The one source of chance in the game. Each call makes one draw, and a seed repeats the whole game.
class Random {
 public:
  // Between 0 and 1, both included.
  static float Value();
  // Between both bounds, both included.
  static float Range(float lowest, float highest);
  // A whole number below `end`; `first` where there is none.
  static int Range(int first, int end);
  // A new identity: 32 hexadecimal digits in groups of 8, 4, 4, 4 and 12. It takes no draw from the others.
  static std::string Guid();

  // Without a seed each start of the game differs.
  static void Seed(uint32_t seed);
  // The next draws give these shares of the way from the lowest to the highest result: 0.5 in a range of 4 gives 2.
  static void Next(std::vector<double> shares);
};
