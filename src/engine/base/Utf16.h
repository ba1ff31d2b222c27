#pragma once

#include <climits>
#include <string>
#include <string_view>

// Texts are UTF-8, but the game's rules count UTF-16 units: an accented letter is 1, an emoji a pair of 2.
class Utf16 {
 public:
  static int Length(std::string_view text);
  // `count` units from `start` on. A pair that lies only half inside is left out.
  static std::string Cut(std::string_view text, int start, int count = INT_MAX);
  // Pairs stay readable.
  static std::string Reverse(std::string_view text);

  static std::u16string Units(std::string_view text);
  static std::string FromUnits(std::u16string_view units);
};
