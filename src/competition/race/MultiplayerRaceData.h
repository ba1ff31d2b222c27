#pragma once

#include "engine/culture/DateTime.h"

namespace MultiplayerRace {

enum class PlayerType { ActiveBot, GoodBot, PassiveBot, LoserBot, ChaserBot, Myself, SocialFriend };

struct MultiplayerRaceConstants {
  static constexpr int TotalPlayers = 5;
  static constexpr int TimelineLength = 14;

  struct Traits {
    int SessionGap = 0;              // seconds of a break
    int SessionQuitProbability = 0;  // percent, after each level
    float WinProbability = 0;        // percent, at each attempt
  };
  static constexpr Traits ActiveBot{900, 1, 95}, GoodBot{3600, 1, 90}, PassiveBot{10800, 5, 85},
      LoserBot{43200, 25, 75};

  // Nothing in the game reads this yet.
  static constexpr int TotalRewards = 4;
};

// One who takes part in a race. A rival's whole way is drawn at the start; only a chaser moves by chance later.
struct BasePlayer {
  static void Describe(Members<BasePlayer>& members);

  int avtaarId = 0;
  std::string playerName;
  bool isPassPurchased = false;
  PlayerType playerType = PlayerType::ActiveBot;
  List<float> LevelFinishTimeline;  // seconds after the start at which each level of the race is reached
  int lastLevel = 0;                // where the map showed it last
  int currentLevel = 0;
  std::optional<std::string> SocialFriendId;
  std::string Country;

  // Needed only while the timeline is drawn.
  int SessionGapInSec = 0;
  int SessionQuitProbability = 0;
  float WinProbability = 0;
  float lvlGapTime = 60;

  void CreateBot(PlayerType kind);
  void RaceStarted(int startLevel);
  float GetTimeToFinishLevelInSec(int level) const;
  float GetTimeGapIfBotQuits() const;
  int GetCurrentLevel(double in = 0) const;  // so many seconds from now; a chaser stands until somebody looks
  void RefreshCurrentLevel();
  static std::string RandomCountry(const Dictionary<std::string, std::string>& countries);

 private:
  static float GetBotSkillBasedOnLevel(int level);
  float GetWinProbability(int level) const { return GetBotSkillBasedOnLevel(level) * WinProbability; }
  static float GetLvlFinishTimeFromAverageBallsInSec(int level);
  float GetTimeToRepeatLevelInMin(int level, float attempt) const;  // seconds
};

struct MultiplayerRaceData {
  static void Describe(Members<MultiplayerRaceData>& members);

  int RaceStartLevel = 0;
  int RaceEndLevel = 0;
  bool NewRacePopUpShown = false;  // the race runs from then on
  DateTime RaceStartTime;          // by the device
  DateTime RaceActualStartTime;    // by the trusted clock; all timelines count from here
  List<float> MyLevelFinishTimeline;
  List<Shared<BasePlayer>> Bots;
  DateTime RaceLostTime;  // when three rivals were first seen at the end

  // False for what no race can look like, as a damaged save may hold it.
  bool IsSound() const;
  // 0 where no race can start.
  static int EndLevelFrom(int startLevel);

  void StartMultiPlayerRaceEvent(int startLevel);
  void CreateBot();
  void UpdateLevel();
  // The rivals and the player, the leader first. The rivals are kept in the order of their levels from then on.
  List<Shared<BasePlayer>> GetLeaderboard();
  bool HasPlayersFinishedRace() const;
};

}  // namespace MultiplayerRace
