/*
 * Reads and writes single preferences; dates and flags go through text and are parsed on the way
 * back, integers are stored directly. A text that doesn't parse gives the caller's default without
 * a log entry.
 */
#include "core/storage/QivPlayerPrefs.h"

#include "engine/base/Strings.h"
#include "engine/storage/Preferences.h"

bool QivPlayerPrefs::HasKey(std::string_view key) { return Preferences::Has(key); }

void QivPlayerPrefs::SetDate(std::string_view key, DateTime date) {
  Preferences::SetText(key, std::to_string(date.Ticks()));
}

DateTime QivPlayerPrefs::GetDate(std::string_view key, DateTime defaultValue) {
  const auto ticks = ParseWhole<int64_t>(Preferences::GetText(key));
  // The range is checked before a DateTime is built: -1 gives the default, while 0 is accepted.
  const bool isDate = ticks && *ticks >= 0 && *ticks <= DateTime::Max().Ticks();
  return isDate ? DateTime(*ticks) : defaultValue;
}

void QivPlayerPrefs::SetBool(std::string_view key, bool value) { Preferences::SetText(key, BoolText(value)); }

bool QivPlayerPrefs::GetBool(std::string_view key, bool defaultValue) {
  return ParseBool(Preferences::GetText(key)).value_or(defaultValue);
}

void QivPlayerPrefs::SetInt(std::string_view key, int value) { Preferences::SetInt(key, value); }

int QivPlayerPrefs::GetInt(std::string_view key, int defaultValue) { return Preferences::GetInt(key, defaultValue); }
