#pragma once

#include <optional>

#include "core/QivSingleton.h"

enum class BoostType;

// Follows a level from its start to its end and reports how it went.
class LevelPlayMonitor : public QivSingleton<LevelPlayMonitor> {
 public:
  void LevelStarted(int reportedLevel, int actualLevel, int bubbles);
  void LevelFinished(bool won, bool usedLevelUp, int score);
  void LoveTaleLevelFinished(bool won, bool usedLevelUp, int score);

  void BallShooted() { myBallCount++; }
  void NegativeBubblePop() { myBallCount++; }
  void PositiveBubblePop() { myBallCount--; }
  void BoostUsed(BoostType boost) { myBallCount += GetBoostEquivalentBalls(boost); }

  // Most players report to the web analytics only from some level on, which is drawn once.
  bool CanSend();
  void SetReportingLevel(int level);

  static std::string GetScreenName(int level);
  static std::string GetCurrentScreenName();
  // What the player had brought in at the last report.
  static double LastReportedLevelLtv();

 private:
  static int GetBoostEquivalentBalls(BoostType boost);
  double Duration() const;

  static constexpr const char* CATEGORY = "LevelMonitor";
  static constexpr const char* PP_KEY_REPORTING_LEVEL = "LevelPlayMonitor.PP_KEY_REPORTING_LEVEL";
  static constexpr int BOOST_BALLS_ADDITION = 3;

  int myBallCount = 0;
  int myLevelNum = 0;    // the one that is reported
  int mappedLvlNum = 0;  // the one whose board is played
  double startTime = 0;  // game time
  std::optional<int> myReportingLevel;
};
