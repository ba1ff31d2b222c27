/*
 * Gathers the tables of all path families in one map, and holds checks that handlers share.
 */
#include "services/backend/BackendPaths.h"

#include <map>

namespace {

std::map<std::string, BackendPaths::Handler>& AllHandlers() {
  // The tables are globals whose order of construction across files isn't fixed, so the map is
  // made by whoever needs it first.
  static std::map<std::string, BackendPaths::Handler> handlers;
  return handlers;
}

}  // namespace

BackendPaths::BackendPaths(std::initializer_list<Row> rows) {
  // A path that is listed twice keeps the handler registered last.
  for (const auto& [path, handler] : rows) AllHandlers()[path] = handler;
}

BackendPaths::Handler BackendPaths::Find(const std::string& path) {
  const auto found = AllHandlers().find(path);
  return found == AllHandlers().end() ? nullptr : found->second;
}

void MustFitTheGame(size_t levels, size_t most) {
  if (levels > most) throw BackendRefusal("The game has fewer levels");
}

const Json& ProfileIn(const Json& request) {
  constexpr size_t longest = 500;  // the game's own have some 100 bytes
  const Json* profile = request.Find("PlayerData");
  if (!profile || !profile->IsObject() || profile->ToText().size() > longest) {
    throw BackendRefusal("This is no player's profile");
  }
  return *profile;
}
