#pragma once

#include <string>

#include "characters/themes/Themes.h"
#include "config/LevelKinds.h"
#include "core/helpers/IntGrid.h"
#include "engine/base/Lists.h"
#include "engine/base/ProcessState.h"

// Which level is played, what every level is, and the rules that follow from a level's number alone.
class GlobalData {
 public:
  // One row of a level table.
  class LevelConfigData {
   public:
    LevelConfigData() = default;
    LevelConfigData(int level, int squirrelBirds, int balls, int starOne, int starTwo, int starThree, int gameMode,
                    int levelType);
    LevelConfigData(int level, int squirrelBirds, int balls, int averageBalls, int starOne, int starTwo, int starThree,
                    int gameMode, int levelType);
    std::string ToText() const;

    int Level = 0;
    int SquirrelBirds = 0;  // how many birds, or other things, the player has to free
    int Balls = 0;          // shots
    int AverageBalls = 0;   // shots that winners needed
    int StarOneScore = 0;   // in rows from 4001 on: the level whose row and board are used instead
    int StarTwoScore = 0;
    int StarThreeScore = 0;
    int GameMode = 0;
    int LevelType = 0;
  };
  using LevelTable = Dictionary<int, Shared<LevelConfigData>>;

  static constexpr int MAX_SUPPORTED_LEVELS = 9900;
  static constexpr int MAX_SUPPORTED_LEVELS_OFFSET_SECOND_WITCH = 2000;
  static constexpr int MAX_SUPPORTED_LEVELS_OFFSET = 2010;
  static constexpr int DAVADUZAV_LEVEL_NUMBER = 1000001;

  static inline Static<LevelTable> OriginalLevelConfigDataMap;  // the main table
  static inline Static<LevelTable> LevelConfigDataMap;          // the main or the story's: the one that is played
  static inline Static<IntGrid, 15, 4> PointReward;
  static inline Static<bool> DataLoaded;
  static inline Static<int, 1> Level;
  // Stars gained over the best before, -1 for none; the map's trophies and its buildings use up one each.
  static inline Static<int, -1> PreviousLevelNewStar;
  static inline Static<bool> PreviousLevelStarPosted;
  static inline Static<int, -1> PreviousLevelNewStarCopy;
  static inline Static<bool> IsLoveTaleConfigLoaded;
  static inline Static<LevelTable> LoveTaleLevelConfigDataMap;
  static inline Static<int, 1> LoveTaleLevel;  // within its group
  static inline Static<int> LoveTaleGroup;
  static inline Static<int, 1> LoveTaleMappedLevel;

  // Three-letter country codes to two-letter ones.
  static const Dictionary<std::string, std::string>& ISO_MAP();

  // Once, unless forced. A newer table that was downloaded takes the built-in one's place.
  static void LoadLevelData(bool forceRefresh = false);
  static void LoadLoveTaleData();
  static void EnterLoveTaleMode();
  static void ExitLoveTaleMode();
  static void SetLoveTaleLevel(int level, int group);
  static int GetCurrentLevel() { return Level; }
  static void SetCurrentLevel(int lvl) { Level = lvl; }

  // A level's number becomes the one that is used in up to three steps: the server's fix, the wrap beyond the last row,
  // and the row that names another level.
  static int CheckCurrentLevelAndGetValidLevel(int currentLevel);
  static int GetMaxSupportedLevel(int level);
  static int GetMaxSupportedSecondWitchLevel(int level);
  static int GetMaxSupportedCurrentLevel(int level, bool secondWitchAttack);
  static int GetCurrentLevelMapped(int level, bool isSecondWitchAttack);
  // What goals and analytics are told.
  static int GetReportingLevel(bool isSecondWitchAttack) { return GetReportingLevel(Level, isSecondWitchAttack); }
  static int GetReportingLevel(int currentLevel, bool isSecondWitchAttack);
  // None when the level has no row.
  static Shared<LevelConfigData> GetLevelConfig(int level) { return GetLevelConfig(level, LevelConfigDataMap); }
  static Shared<LevelConfigData> GetLevelConfig(int level, const LevelTable& table);
  static bool IsValidLevel();

  // Every 15th level is a boss level. These look at the bare number, and 0 is the current level.
  static bool IsDragonDoubleBossLevel(int level = 0);
  static bool IsDragonMiniBossLevel(int level = 0);
  static bool IsDragonLevel(int level = 0);
  static bool isGiantMinionLevel();
  static int GetNextDragonLevel(int level, EnemyTheme enemyTheme);
  static int GetDragonLevel(int level, int temp, EnemyTheme enemyTheme);
  static int GetPrevDragonLevel(int level, EnemyTheme enemyTheme);

  // These look at the row that is used; 0 is the current level.
  static GameMode GetLevelGameMode(int level = 0);
  static LevelType GetLevelType(int level = 0);
  static bool IsCircularLevel(int level = 0) { return GetLevelType(level) == LevelType::Circular; }
  static bool IsBigBirdLevel(int level = 0) { return GetLevelType(level) == LevelType::BigBird; }
  static bool IsFeedTheHamsterLevel(int level = 0) { return GetLevelType(level) == LevelType::FeedTheHamster; }
  static bool IsLeadTheBirdLevel(int level = 0) { return GetLevelType(level) == LevelType::LeadTheBird; }
  static bool IsHavingAnyLevelType() { return GetLevelType() != LevelType::Normal; }
  static bool IsChariotLevel(int level = 0) { return GetLevelGameMode(level) == GameMode::ChariotMode; }
  static bool IsFeedTheBakerLevel(int level = 0) { return GetLevelGameMode(level) == GameMode::FeedTheBaker; }
  static bool IsFrootyFlyoutRescuableLevel(int level = 0) { return GetLevelGameMode(level) == GameMode::Frooty; }
  static bool IsPetRescuableLevel(int level = 0) { return GetLevelGameMode(level) == GameMode::ResuablePet; }
  static bool IsRiggedLevel(int) { return false; }
};
