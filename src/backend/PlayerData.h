#pragma once

// What other players see of a player in clans and tournaments. Only what differs from nothing travels.
struct PlayerData {
  std::string NewAvtaarId;
  int AvtaarId = 0;
  int NewAvatarId = 0;
  std::string Name;
  bool IsTundrelPassPurchased = false;
  std::string Country;

  PlayerData() = default;
  PlayerData(int oldAvatarId, int avatarId, std::string name)
      : AvtaarId(oldAvatarId), NewAvatarId(avatarId), Name(std::move(name)) {}

  static Shared<PlayerData> GetMyPlayerData();
  std::string ToString() const;
  static void Describe(Members<PlayerData>& members);
};
