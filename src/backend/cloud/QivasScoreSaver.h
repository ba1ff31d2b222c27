#pragma once

#include "engine/world/Component.h"

// Sends the levels that the player has done better than the cloud knows, and with them the user data.
class QivasScoreSaver : public Component {
 public:
  static constexpr int MAX_SCORES_TO_UPLOAD = 1000;  // counted down from the highest level

  bool IsUploading() const { return cor.IsRunning() || sending.IsRunning(); }

  // A request that is still being put together begins anew; while one is on its way, nothing happens.
  void UploadNow();
  // The backend keeps nothing of who is whose friend.
  void SaveSocialMap() {}

 private:
  Task<> Upload();
  void ScoresSavedToCloud(const std::string& userId, const std::string& answer);

  TaskHandle cor, sending;
};
