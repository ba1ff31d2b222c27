#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Strings.h"

// The values among which names are looked for. An enumeration that reaches further says so beside its declaration;
// one that is no `enum class` needs a type of its own: `enum Kind : int`.
template <class E>
struct EnumRange {
  static constexpr int first = -4;
  static constexpr int last = 260;
};

namespace engine {

struct EnumEntry {
  int value;
  std::string name;
};

std::vector<EnumEntry> ReadEnumEntries(std::string_view signature, int first);

// The compiler spells out the values in this function's signature: names where there are any, casts elsewhere.
// g++ would also explain there what a std::string_view is.
template <class E, E... values>
const char* EnumSignature() {
  return __PRETTY_FUNCTION__;
}

template <class E, int... offset>
std::string_view EnumSignatureOf(std::integer_sequence<int, offset...>) {
  return EnumSignature<E, static_cast<E>(EnumRange<E>::first + offset)...>();
}

}  // namespace engine

// The named values of an enumeration in rising order.
template <class E>
const std::vector<engine::EnumEntry>& EnumEntries() {
  static const auto entries = engine::ReadEnumEntries(
      engine::EnumSignatureOf<E>(std::make_integer_sequence<int, EnumRange<E>::last - EnumRange<E>::first + 1>()),
      EnumRange<E>::first);
  return entries;
}

// The name as written in the code; the number where there is none.
template <class E>
requires std::is_enum_v<E> std::string EnumName(E value) {
  for (const auto& entry : EnumEntries<E>()) {
    if (entry.value == static_cast<int>(value)) return entry.name;
  }
  return std::to_string(static_cast<int>(value));
}

template <class E>
requires std::is_enum_v<E> std::optional<E> EnumFromName(std::string_view name, bool ignoringCase = false) {
  for (const auto& entry : EnumEntries<E>()) {
    if (entry.name == name || (ignoringCase && SameIgnoringCase(entry.name, name))) return static_cast<E>(entry.value);
  }
  return std::nullopt;
}
