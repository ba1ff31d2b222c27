#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

// What the game does with UTF-8 texts in the same way on every device, whatever its language.

// Without the white space of any script at both ends.
std::string Trimmed(std::string_view text);
bool IsWhiteSpace(char32_t character);

// Character by character, so that the length in UTF-16 units stays.
std::string LowerCase(std::string_view text);
std::string UpperCase(std::string_view text);
bool SameIgnoringCase(std::string_view a, std::string_view b);

// One form for characters that look alike (Unicode's form KC): full-width digits become ordinary ones.
std::string Normalized(std::string_view text);

// "True" or "False", as flags are stored and shown; read back in any case.
std::string BoolText(bool flag);
std::optional<bool> ParseBool(std::string_view text);

namespace engine {
std::optional<int64_t> ParseWithin(std::string_view text, int64_t lowest, int64_t highest);
}

// A whole number in digits with an optional sign and white space around it; none for anything else, and none
// beyond 63 bits.
template <std::integral T = int>
std::optional<T> ParseWhole(std::string_view text) {
  constexpr auto highest = std::min<uint64_t>(std::numeric_limits<T>::max(), std::numeric_limits<int64_t>::max());
  return engine::ParseWithin(text, std::numeric_limits<T>::min(), static_cast<int64_t>(highest));
}
