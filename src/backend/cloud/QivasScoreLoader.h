#pragma once

#include "engine/world/Component.h"

struct SocialKey;

namespace scoreapi {
struct LoadScoreRequest;
struct LoadScoreResponse;
}  // namespace scoreapi

// Fetches the player's scores and user data; unless it is forced, once in 3 hours.
class QivasScoreLoader : public Component {
 public:
  static constexpr const char* EVENT_LOAD_MY_DATA = "QivasScoreLoader.EVENT_LOAD_MY_DATA";
  static constexpr float LOAD_MY_SCORE_HOURS = 3;

  bool isFetching = false;

  void Refresh(bool isFirstLoad);
  void LoadNow(bool forceLoad);
  void LoadWhatIsDue() { LoadNow(false); }
  // What an account keeps may have been paid or taken on another phone a minute ago. Ends with the answer, at once for
  // a player without a login, and when the patience is over: a purchase is worth more of it than a reward.
  static constexpr double PATIENCE_TO_SELL = 60, PATIENCE_TO_GIVE = 10;
  Task<> AskOtherPhones(double patience);
  // The next load is due at once.
  void IdentityChanged();

  // The backend tells nothing of other players.
  void LoadSocialIds(const List<std::string>&) {}
  void LoadFriendScores(const List<std::string>&) {}
  void LoadCrossUserData(const List<SocialKey>&) {}

 private:
  void LoadRequest(scoreapi::LoadScoreRequest request);
  Task<> LoadAgain();
  void ScoresLoadedFromCloud(const scoreapi::LoadScoreRequest& request, const scoreapi::LoadScoreResponse& response);

  std::string loadedUser;  // whose record has come down last
  TaskHandle nextTry;
  int answers = 0;
};
