#pragma once

#include "engine/assets/DataAsset.h"

struct GameServicesId {
  std::string genericId;  // the game's own name
  std::string androidId, iOSId;
  static void Describe(Members<GameServicesId>& members);
};

// How the game services call the game's leaderboards and achievements.
class QivGameServicesIdWrapper : public DataAsset {
 public:
  static constexpr const char* SettingsAssetName = "QivGameServicesIds";

  static void Describe(Members<QivGameServicesIdWrapper>& members);
  // Empty when the content brings none.
  static Ref<QivGameServicesIdWrapper> Instance();

  List<GameServicesId> LeaderboardIds, AchievementIds;

  // Empty for a name that has no row.
  std::string GetLeaderboardId(const std::string& id) const;

  // Nothing in the game calls this yet.
  std::string GetAchievementId(const std::string& id) const;
};
