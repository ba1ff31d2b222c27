/*
 * Keeps a date as its tick count, and returns the caller's default when the key is missing or
 * reading the date throws; the second case is also logged with the key.
 */
#include "core/storage/QivObscuredPrefs.h"

#include "core/QivLog.h"
#include "engine/storage/Preferences.h"

bool QivObscuredPrefs::HasKey(std::string_view key) { return Preferences::Has(key); }

void QivObscuredPrefs::SetDate(std::string_view key, DateTime date) { Preferences::SetInt64(key, date.Ticks()); }

DateTime QivObscuredPrefs::GetDate(std::string_view key, DateTime defaultValue) {
  if (!HasKey(key)) return defaultValue;
  try {
    return DateTime(Preferences::GetInt64(key));
  } catch (const std::exception& error) {
    QivLog::Error("Invalid datetime key: [" + std::string(key) + "]: " + error.what());
    return defaultValue;
  }
}
