#pragma once

#include <string>

#include "core/QivSingleton.h"

enum class ActiveScene;

// What the player has reached: the best score of each level, the pins for levels that were won at the first go, the
// highest unlocked level and the sum of all stars. A level's own stars follow from its best score. Nothing in the game
// calls WelcomePackFirstOccurance yet.
class LevelPlayerPrefs : public QivSingleton<LevelPlayerPrefs> {
 public:
  struct FirstPinMap {
    bool isFirstPin = false;
    bool isLevelPlayedBefore = false;
    static void Describe(Members<FirstPinMap>& members);
  };

  static inline Static<Event<>> TotalStarsUpdated;
  static inline Static<bool> TotalStarsUpdatePending;  // a score or the table is newer than the last count
  static inline Static<Dictionary<int, int>> LevelScoreMap;
  static inline Static<Dictionary<int, FirstPinMap>> FirstPinMapData;

  void Init() override;
  void Save() override { SaveData(); }

  static int GetScore(int level) { return LevelScoreMap->Get(level); }
  static void SetScore(int level, int score);  // keeps the better one
  static void DeleteScore(int level);
  static int GetStar(int level) { return GetStar(level, GetScore(level)); }
  static int GetStar(int level, int score);
  static int GetScoreForStar(int level, int star);
  // The sum as it was counted last. Counts again over the next steps; TotalStarsUpdated tells when that is done.
  static int GetTotalStars();
  static void SetTotalStars(int stars);

  static void SetFirstPinStatus(int level, bool isFirstPinAquired);
  static bool GetFirstPinStatus(int level) { return FirstPinMapData->Get(level).isFirstPin; }
  static bool IsLevelCleardOnFirstAttemp(int level) { return GetFirstPinStatus(level); }
  static void CheckAndSetFirstPinData();  // the current level counts as played from now on
  static bool IsLevelPreviouslyPlayed(bool isOnMap);
  static bool GetStreakforLastLevels(int count, int currentLevel);
  static bool GetLevelRatedStatus(int) { return false; }

  static int GetMaxUnlockedLevel();
  static void SetMaxUnlockedLevel(int level);
  static bool SetUnlock(int level);  // tells whether the highest level rose
  static bool GetUnlock(int level) { return GetMaxUnlockedLevel() >= level; }
  static void DeleteUnlock(int level);

  static void SaveData();
  static void ResetDataForDebugTool();
  void DebugSave() { Save(); }
  static std::string GetScoreKey(int level) { return "ScoreLevel-" + std::to_string(level); }
  static void WelcomePackFirstOccurance(bool value);
  static bool IsWelComePackCame();

 private:
  void OnLateFrame() override;
  void SceneSwitched(ActiveScene activeScene);
  Task<> UpdateTotalStars();

  static inline Static<bool> mapsChanged;  // since they were written
  bool IsUpdating = false;
};
