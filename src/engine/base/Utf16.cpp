/*
 * Converts texts to UTF-16 units with ICU, measures, cuts or reverses them there and converts the
 * result back to UTF-8.
 */
#include "engine/base/Utf16.h"

#include <unicode/unistr.h>
#include <unicode/utf16.h>

#include <algorithm>

std::u16string Utf16::Units(std::string_view text) {
  const auto units = icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(text.size())});
  return {units.getBuffer(), static_cast<size_t>(units.length())};
}

std::string Utf16::FromUnits(std::u16string_view units) {
  std::string text;
  // false says that no zero ends the units; the ICU string only borrows them for the conversion.
  icu::UnicodeString(false, units.data(), static_cast<int32_t>(units.size())).toUTF8String(text);
  return text;
}

int Utf16::Length(std::string_view text) { return static_cast<int>(Units(text).size()); }

std::string Utf16::Cut(std::string_view text, int start, int count) {
  const std::u16string units = Units(text);
  size_t first = std::min(static_cast<size_t>(std::max(start, 0)), units.size());
  size_t end = first + std::min(static_cast<size_t>(std::max(count, 0)), units.size() - first);
  const auto splitsPair = [&](size_t at) {
    return at > 0 && at < units.size() && U16_IS_LEAD(units[at - 1]) && U16_IS_TRAIL(units[at]);
  };
  // With an emoji at the units 1 and 2, a start at 2 moves to 3 and an end at 2 moves back to 1.
  // The end can so fall below the start, hence the check.
  if (splitsPair(first)) first++;
  if (splitsPair(end)) end--;
  return end > first ? FromUnits(std::u16string_view(units).substr(first, end - first)) : "";
}

std::string Utf16::Reverse(std::string_view text) {
  std::u16string units = Units(text);
  std::reverse(units.begin(), units.end());
  // Reversing has put each pair's trail before its lead.
  for (size_t i = 1; i < units.size(); i++) {
    if (U16_IS_TRAIL(units[i - 1]) && U16_IS_LEAD(units[i])) std::swap(units[i - 1], units[i]);
  }
  return FromUnits(units);
}
