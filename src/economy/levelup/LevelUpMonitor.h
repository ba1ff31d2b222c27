#pragma once

#include "core/QivSingleton.h"

// Helps players who are stuck: it counts how often each level was begun, gives more shots with every try, and says when
// the endless supply of boosts is offered.
class LevelUpMonitor : public QivSingleton<LevelUpMonitor> {
 public:
  static constexpr const char* PP_KEY = "LevelMonitorKey";

  Dictionary<int, int> levelToPlayCountMap;

  void LevelStarted(int level);
  int GetPlayCount(int level) const { return levelToPlayCountMap.Get(level); }
  bool CheckLevelUpPopup(int level) const;
  // To add to this play of the level, or to take away when negative.
  int GetExtraBalls(int level) const;

  // Shots by the number of plays, from generous to sparing.
  static int GetBonusAward4At2(int plays);
  static int GetBonusAward4at3(int plays);
  static int GetBonusAward5at4(int plays);
  static int GetBonusAward5at5(int plays);
  static int GetExtraChurnBalls(int plays);  // for players who are about to leave the game
  // Who pays, or has come far, gets the more sparing ones.
  static int GetBonusBallExperiment(int level, int plays);
  static int GetBonusPayRouter(int level, int plays);
  static int GetBonusPayLevelRouter(int level, int plays);
  static int GetBonusPayLevelRouter7(int level, int plays);

  // From now on this level never runs out of shots, and each of them is a boost.
  static void BeginHelp();
  // Help that was paid for works in the level that is being played, or else in the next one, whenever that is.
  static void GiveHelp();
  static void UseKeptHelp();
  // It stays stored while it works, until its level is won, lost or left.
  static void EndHelp();
  static int KeptHelp();

  void Init() override;
};
