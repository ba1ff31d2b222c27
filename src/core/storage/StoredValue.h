#pragma once

#include <string_view>
#include <type_traits>

#include "engine/storage/Preferences.h"

// A number, a flag or one of an enumeration that lives in the preferences alone; a missing one is `otherwise`:
//   static constexpr StoredValue<int> WagerStreak{"WagerStreakInEvent", 0};
//   WagerStreak = WagerStreak + 1;
template <class T>
class StoredValue {
  static_assert(std::is_same_v<T, int> || std::is_same_v<T, bool> || std::is_enum_v<T>);

 public:
  constexpr StoredValue(std::string_view key, T otherwise) : key(key), otherwise(otherwise) {}
  StoredValue(const StoredValue&) = delete;

  operator T() const {
    if constexpr (isFlag) return Preferences::GetBool(key, otherwise);
    if constexpr (!isFlag) return static_cast<T>(Preferences::GetInt(key, static_cast<int>(otherwise)));
  }
  const StoredValue& operator=(T value) const {
    if constexpr (isFlag) Preferences::SetBool(key, value);
    if constexpr (!isFlag) Preferences::SetInt(key, static_cast<int>(value));
    return *this;
  }

 private:
  static constexpr bool isFlag = std::is_same_v<T, bool>;

  std::string_view key;
  T otherwise;
};
