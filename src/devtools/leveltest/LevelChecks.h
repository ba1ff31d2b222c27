#pragma once

#include "config/LevelKinds.h"
#include "engine/world/Component.h"

// For a test scene: each looks at the built-in table of levels when it starts, and tells the log what it finds.

// Chariot and baker run on ordinary boards only.
class CheckLevelTypeAndGameModeConflicts : public Component {
 public:
  static void Describe(Members<CheckLevelTypeAndGameModeConflicts>& members);
  static void Check(int level, GameMode mode, LevelType type);

 private:
  void OnStarted() override;
};

// Lists chariot levels with an unusual number of bees, or levels in which birds are led.
class CountBirdsInLevels : public Component {
 public:
  static void Describe(Members<CountBirdsInLevels>& members);

  GameMode mode = GameMode::Rescue;
  LevelType levelType = LevelType::Normal;

 private:
  void OnStarted() override;
  void CountBirdsForChariotLevel() const;
  void CountBirdsForLeadTheBirdLevel() const;
};

// Reports the goals of a level each time that `complete` is set.
class TestGoalManager : public Component {
 public:
  static void Describe(Members<TestGoalManager>& members);

  int level = 0;
  bool complete = false;

 private:
  void OnCreated() override;
  void OnFrame() override;
};

// Lets the levels of each batch change places, with row and board. Double bosses stay where they are.
class EditorLevelShuffle : public Component {
 public:
  static void Describe(Members<EditorLevelShuffle>& members);

  bool isDryRun = true;
  int minLevel = 2201, maxLevel = 2400, batchSize = 25;
  // Holds the table, and the boards below Levels. None is that of the build, where the boards are packed and only a dry
  // run works.
  std::string FOLDER;

  void FixIt(int start, int end) const;
  static int GetLevel(std::string_view line);

 private:
  static constexpr const char* LEVEL_FILE_PRE = "Levels/config_level_data_{0}.txt";

  void OnStarted() override;
  std::string CONFIG_FILE() const;
  std::string LevelFile(int level) const;
};
