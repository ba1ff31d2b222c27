/*
 * Loads the table that maps the game's own names for leaderboards and achievements to the ids of
 * the game services, and keeps it in loadedIds from the first Instance call on. Both lookups
 * search their own list by genericId and answer with androidId.
 */
#include "social/gameservices/QivGameServicesIdWrapper.h"

#include "engine/assets/Resources.h"

namespace {

Static<Ref<QivGameServicesIdWrapper>> loadedIds;

std::string AndroidIdOf(const List<GameServicesId>& rows, const std::string& id) {
  const auto row = std::ranges::find(rows, id, &GameServicesId::genericId);
  return row == rows.end() ? "" : row->androidId;
}

}  // namespace

void GameServicesId::Describe(Members<GameServicesId>& members) {
  members("genericId", &GameServicesId::genericId);
  members("androidId", &GameServicesId::androidId);
  members("iOSId", &GameServicesId::iOSId);
}

DATA_ASSET(QivGameServicesIdWrapper) {
  members("LeaderboardIds", &QivGameServicesIdWrapper::LeaderboardIds);
  members("AchievementIds", &QivGameServicesIdWrapper::AchievementIds);
}

Ref<QivGameServicesIdWrapper> QivGameServicesIdWrapper::Instance() {
  if (!*loadedIds) *loadedIds = Resources::Get<QivGameServicesIdWrapper>(SettingsAssetName);
  // An empty table stands in for a missing asset, so callers still get an object and each lookup
  // finds no row.
  if (!*loadedIds) *loadedIds = new QivGameServicesIdWrapper;
  return *loadedIds;
}

std::string QivGameServicesIdWrapper::GetLeaderboardId(const std::string& id) const {
  return AndroidIdOf(LeaderboardIds, id);
}

std::string QivGameServicesIdWrapper::GetAchievementId(const std::string& id) const {
  return AndroidIdOf(AchievementIds, id);
}
