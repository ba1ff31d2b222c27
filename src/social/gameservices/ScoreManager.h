#pragma once

#include "core/QivSingleton.h"
#include "services/accounts/GameServices.h"

// The highest level that the player has won is their score at the game services. So a game that was installed anew
// finds its levels again, at the start after the sign-in.
class ScoreManager : public QivSingleton<ScoreManager> {
 public:
  static constexpr const char* HIGH_SCORE_PP = "HighScorePP";
  static constexpr const char* EVENT_HIGH_SCORE = "EventFetchScore";
  static constexpr const char* LEADERBOARD = "LevelScore";

  int64_t HighScore = 0;

  void Init() override;
  void ReadScore();
  void SaveScores() const;
  bool CheckLevelsAreUnlocked(int64_t level);  // tells whether the highest level rose
  void SubmitScore(int level);

 private:
  void GameServiceDataLoaded();
  void ScoreFetched(const std::optional<GameServices::Score>& score);
};

// The game reports no achievements.
class GameServiceManager : public QivSingleton<GameServiceManager> {
 public:
  struct AchievementIds {};
  struct AchievementValues {};
};
