#pragma once

#include <string_view>

#include "engine/culture/DateTime.h"

// Single values in the preferences. Dates stand there as digits and flags as words; QivObscuredPrefs can't read them.
// Whatever can't be read counts as missing.
class QivPlayerPrefs {
 public:
  static bool HasKey(std::string_view key);
  static void SetDate(std::string_view key, DateTime date);
  static DateTime GetDate(std::string_view key, DateTime defaultValue = DateTime::Min());
  static void SetBool(std::string_view key, bool value);
  static bool GetBool(std::string_view key, bool defaultValue);
  static void SetInt(std::string_view key, int value);
  static int GetInt(std::string_view key, int defaultValue);
};
