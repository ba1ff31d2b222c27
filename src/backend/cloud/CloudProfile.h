#pragma once

struct PlayerData;

// Name, flag and avatar belong to the account. A device takes each of them from the cloud unless the player has changed
// it there since the two last agreed, and then it goes up instead.
class CloudProfile {
 public:
  static constexpr const char* PP_KEY_AGREED = "CloudProfile.Agreed";

  // None when the account has no profile yet, and then it is to get this device's.
  static void Loaded(const Shared<PlayerData>& cloud);
  // None when the cloud has it, and before the account's own was loaded.
  static Shared<PlayerData> ToUpload();
  // With what the cloud has now, if it told.
  static void Uploaded(const PlayerData& change, const Shared<PlayerData>& cloud);
};
