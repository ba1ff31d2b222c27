#pragma once

#include <optional>

// What other players see of a player in clans and tournaments.
struct PlayerData {
  std::string NewAvtaarId;
  std::optional<int> AvtaarId;  // none in a change that leaves it as it is; 0 is a face like the others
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

// Others' games send it, also changed ones: what can't be read of it is left out, and spoils neither clan nor board.
template <>
struct Codec<Shared<PlayerData>> : SharedCodec<Shared<PlayerData>> {
  static void Read(Shared<PlayerData>& profile, const Json& from, ReadScope& scope);
};
