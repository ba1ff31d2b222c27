#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Lists.h"
#include "engine/culture/DateTime.h"

// The account that a phone's maker gives its players, with leaderboards and achievements: Play Games on Android, Game
// Center on iOS. Answers come on the main thread.
class GameServices {
 public:
  enum class SignInStatus { Success = 0, PromptNeeded = 1, NetworkError = 3, Canceled = 5, Failed = 7 };
  struct Wishes {
    bool savedGames, email, serverAuthCode, idToken, debugLog;
  };
  struct Player {
    std::string id, name, email, imageUrl;
    std::string idToken;  // only the own one has it
  };
  struct Score {
    std::string userId;
    int64_t value = 0;
    DateTime date;
  };
  struct Achievement {
    std::string id;
    double percentCompleted = 0;
  };

  virtual ~GameServices() = default;
  virtual void Activate(const Wishes& wishes) = 0;
  // Without a prompt it succeeds only for somebody who has signed in on this device before.
  virtual void Authenticate(bool mayPrompt, std::function<void(SignInStatus)> done) = 0;
  virtual void SignOut() = 0;
  // None while nobody is signed in.
  virtual std::optional<Player> LocalPlayer() = 0;
  virtual void LoadFriends(std::function<void(bool success, const List<Player>&)> loaded) = 0;

  // An empty id shows all of them.
  virtual void ShowLeaderboard(const std::string& id) = 0;
  virtual void ReportScore(const std::string& leaderboardId, int64_t score, std::function<void(bool)> done) = 0;
  // Of all players and all time, the best first.
  virtual void LoadScores(const std::string& leaderboardId, std::function<void(const List<Score>&)> loaded) = 0;

  virtual void ShowAchievements() = 0;
  virtual void ReportProgress(const std::string& achievementId, double percent, std::function<void(bool)> done) = 0;
  virtual void LoadAchievements(std::function<void(const List<Achievement>&)> loaded) = 0;
};
