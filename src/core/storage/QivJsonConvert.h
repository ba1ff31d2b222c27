/*
 * Converts records to JSON text and back, and moves such texts in and out of the preferences. The
 * shorter overloads only fill in arguments: writing ends in the SerializeObject that takes
 * WriteRules, reading in DeserializeObject. Both run their conversion inside OrDefault, the one
 * place where exceptions are caught.
 */
#pragma once

#include <string>
#include <string_view>

#include "core/QivLog.h"
#include "engine/records/Records.h"
#include "engine/storage/Preferences.h"

// Records as JSON texts, and the ones that the preferences keep as such. No failure gets out of here: the log tells it,
// and the caller's own default comes back.
class QivJsonConvert {
 public:
  enum Formatting { Compact = 0, Indented = 1 };

  template <class T>
  static std::string SerializeObject(const T& value, Formatting formatting, WriteRules settings,
                                     const std::string& defaultValue = {}) {
    // The formatting argument wins over whatever indentation the caller's rules carry.
    settings.indented = formatting == Indented;
    return OrDefault(defaultValue, [&] { return Records::ToText(value, settings); });
  }
  template <class T>
  static std::string SerializeObject(const T& value, Formatting formatting, const std::string& defaultValue = {}) {
    return SerializeObject(value, formatting, WriteRules(), defaultValue);
  }
  template <class T>
  static std::string SerializeObject(const T& value, const std::string& defaultValue = {}) {
    return SerializeObject(value, Compact, defaultValue);
  }
  template <class T>
  static std::string Serialize(const T& value, const std::string& defaultValue = {}) {
    return SerializeObject(value, defaultValue);
  }
  template <class T>
  static std::string SerializeObjectIgnoreNull(const T& value, Formatting formatting = Compact,
                                               const std::string& defaultValue = {}) {
    return SerializeObject(value, formatting, {.nulls = false}, defaultValue);
  }

  // With a Shared type the default is null unless the caller passes one, so the result needs a
  // check before use.
  template <class T>
  static T DeserializeObject(std::string_view value, T defaultValue = {}) {
    return OrDefault(std::move(defaultValue), [&] { return Records::FromText<T>(value); });
  }
  template <class T>
  static T Deserialize(std::string_view value, T defaultValue = {}) {
    return DeserializeObject<T>(value, std::move(defaultValue));
  }
  // Sets the members that the text names. On failure the object stays as it was.
  template <Described T>
  static bool PopulateObject(std::string_view value, T& obj) {
    // OrDefault needs a value to return, so the lambda gives true after filling and a failure
    // gives the default, false.
    return OrDefault(false, [&] {
      Records::Fill(obj, value);
      return true;
    });
  }

  template <class T>
  static void SerializeObscuredPrefs(std::string_view key, const T& value, const std::string& defaultValue = {}) {
    // If the record can't be written as text, defaultValue is stored under the key in place of
    // what was there.
    Preferences::SetText(key, SerializeObject(value, defaultValue));
  }
  template <class T>
  static T DeserializeObscuredPrefs(std::string_view key, T defaultValue = {}) {
    // A missing key returns early, so a first start logs no parse error. A key that holds an
    // unreadable text does log one.
    if (!Preferences::Has(key)) return defaultValue;
    return Deserialize<T>(Preferences::GetText(key), std::move(defaultValue));
  }
  template <class T>
  static T DeserializePlayerPrefs(std::string_view key, T defaultValue = {}) {
    return DeserializeObscuredPrefs<T>(key, std::move(defaultValue));
  }

 private:
  // Catches what derives from std::exception; anything else thrown passes through to the caller.
  template <class T, class F>
  static T OrDefault(T defaultValue, F convert) {
    try {
      return convert();
    } catch (const std::exception& error) {
      QivLog::Error(error.what());
      return defaultValue;
    }
  }
};
