#pragma once

#include <string_view>

#include "engine/culture/DateTime.h"

// Dates in the preferences as 64-bit numbers of ticks. QivPlayerPrefs writes them otherwise: a key belongs to one of
// the two.
class QivObscuredPrefs {
 public:
  static bool HasKey(std::string_view key);
  static void SetDate(std::string_view key, DateTime date);
  static DateTime GetDate(std::string_view key, DateTime defaultValue = DateTime::Min());
};
