/*
 * Cuts a function's signature into its template values, counts them up from first and keeps those
 * that have names.
 */
#include "engine/records/EnumNames.h"

// The signature ends with "values = <Fruit::Apple, (Fruit)1, Fruit::Pear>]"; g++ writes braces for < and >.
std::vector<engine::EnumEntry> engine::ReadEnumEntries(std::string_view signature, int first) {
  std::vector<EnumEntry> entries;
  std::string_view list = signature.substr(signature.rfind(" = ") + 4);
  list.remove_suffix(2);
  for (int value = first; !list.empty(); value++) {
    const size_t comma = list.find(", ");
    const std::string_view item = list.substr(0, comma);
    const std::string_view name = item.substr(item.find_last_of(":)") + 1);
    // (Fruit)1 leaves "1" after the last bracket; a digit or minus in front marks a value without
    // a name.
    if (name.find_first_of("-0123456789") != 0) entries.push_back({value, std::string(name)});
    list = comma == std::string_view::npos ? std::string_view() : list.substr(comma + 2);
  }
  return entries;
}
