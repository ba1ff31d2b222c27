#pragma once

#include "engine/world/Component.h"

namespace scoreapi {
struct SaveScoreRequest;
}

// Sends the levels that the player has done better than the cloud knows, and with them the user data.
class QivasScoreSaver : public Component {
 public:
  static constexpr int MAX_SCORES_TO_UPLOAD = 1000;  // in one request, from the highest level down

  // A request that is still being put together begins anew; while one is on its way, nothing happens.
  void UploadNow();
  // What the account's record doesn't have yet goes up, and again each minute until it is there.
  void SendNews();
  // The backend keeps nothing of who is whose friend.
  void SaveSocialMap() {}

 private:
  void OnCreated() override;
  Task<> Upload();
  Task<> UploadNews();
  void Answered(const scoreapi::SaveScoreRequest& request, bool success, const std::string& text);
  void ScoresSavedToCloud(const scoreapi::SaveScoreRequest& request, const std::string& answer);

  TaskHandle cor, news;
  bool isUploading = false;  // a request is on its way
};
