#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/base/Strings.h"
#include "engine/culture/DateTime.h"
#include "engine/records/EnumNames.h"

namespace engine {

// What can stand in a pattern: texts, numbers, dates, flags ("True") and enumerations (by name).
class Printable {
 public:
  template <class T>
  Printable(const T& from) {
    if constexpr (std::is_same_v<T, bool>) {
      value = BoolText(from);
    } else if constexpr (std::is_enum_v<T>) {
      value = EnumName(from);
    } else if constexpr (std::is_integral_v<T>) {
      value = static_cast<int64_t>(from);
    } else if constexpr (std::is_same_v<T, TimeSpan>) {
      value = from.ToText();
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
      value = std::string(std::string_view(from));
    } else {
      value = from;
    }
  }

  std::variant<std::string, int64_t, float, double, DateTime> value;
};

}  // namespace engine

// How numbers and dates are written: in one way everywhere, or as the owner of the device is used to.
class Culture {
 public:
  static const Culture& Free();
  // American English unless set.
  static const Culture& Device();
  static void SetDevice(const std::string& name);  // such as "de-DE"

  // Forms of numbers: "d4" has at least four digits, "n2" groups of three and two decimals, "f2" two decimals; "00.0#"
  // has a 0 for each digit that always stands and a # for one that may go. Without a form a number has as many digits
  // as it needs. Halves are rounded away from zero.
  std::string Text(const engine::Printable& value, std::string_view form = {}) const;
  // Fills "{0}" and "{1:00}" with the values; "{{" and "}}" give single braces. Throws std::invalid_argument when a
  // value is missing or the pattern is broken.
  std::string Fill(std::string_view pattern, const std::vector<engine::Printable>& values) const;
  template <class... Values>
  std::string Format(std::string_view pattern, const Values&... values) const {
    return Fill(pattern, {engine::Printable(values)...});
  }

  std::string ShortDate(DateTime date) const;
  std::string DateText(DateTime date) const;  // date and time

  std::optional<double> ParseNumber(std::string_view text) const;
  // The bare amount in a price text: "1299.50" in "$1,299.50". None when anything but sign, currency and number is
  // there.
  std::optional<std::string> ParseMoney(std::string_view text) const;

  // ISO 3166-1 codes in any case; empty for an unknown one.
  static std::string TwoLetterCountry(std::string_view threeLetters);
  static std::string ThreeLetterCountry(std::string_view twoLetters);

 private:
  explicit Culture(const std::string& name);
  std::string Number(const engine::Printable& value, std::string_view form) const;

  std::optional<std::string> Amount(std::string_view text, bool isPrice) const;

  std::string point = ".";
  std::string group = ",";
  std::string currency = "$";
  std::string datePattern = "MM/dd/yyyy";
  std::string timePattern = "HH:mm:ss";
};

// Fills a pattern in the same way on every device.
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
  return Culture::Free().Format(pattern, values...);
}
