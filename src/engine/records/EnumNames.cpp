#include "engine/records/EnumNames.h"

// The signature ends with "... = {Fruit::Apple, (Fruit)1, Fruit::Pear}]".
std::vector<engine::EnumEntry> engine::ReadEnumEntries(std::string_view signature, int first) {
  std::vector<EnumEntry> entries;
  std::string_view list = signature.substr(signature.rfind('{') + 1);
  list = list.substr(0, list.rfind('}'));
  for (int value = first; !list.empty(); value++) {
    const size_t comma = list.find(", ");
    const std::string_view item = list.substr(0, comma);
    if (item.front() != '(' && item.front() != '-' && !(item.front() >= '0' && item.front() <= '9')) {
      const size_t scope = item.rfind("::");
      entries.push_back({value, std::string(scope == std::string_view::npos ? item : item.substr(scope + 2))});
    }
    list = comma == std::string_view::npos ? std::string_view() : list.substr(comma + 2);
  }
  return entries;
}
