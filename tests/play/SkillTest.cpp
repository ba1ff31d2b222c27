/*
 * Checks how past wins become a skill score and how that score adds or takes shots in later
 * levels. The fixture enters forty equal levels, so the outcome depends on the shots reported with
 * Win. Calls of the Internal method reach the calculation directly, while GetExtraSkillBalls also
 * asks the config.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "config/GlobalData.h"
#include "play/gameplay/QivSkillProfiler.h"

namespace {

class SkillTest : public testing::Test {
 protected:
  SkillTest() { AddLevels(); }
  // Thirty shots each, of which most players need twenty.
  static void AddLevels() {
    GlobalData::LoadLevelData();
    for (int level = 1; level <= 40; level++) {
      GlobalData::LevelConfigDataMap->Set(
          level, MakeShared<GlobalData::LevelConfigData>(level, 1, 30, 20, 100, 200, 300, 0, 0));
    }
  }
  static Ref<QivSkillProfiler> Profiler() { return QivSkillProfiler::Instance(); }
  // Reports levels 1 up to the given number, each won with the same number of shots.
  static void Win(int levels, int shots) {
    for (int level = 1; level <= levels; level++) Profiler()->ReportLevelCompleted(level, shots);
  }

  Driver game{{.content = "tests/engine/data"}};
};

}  // namespace

TEST_F(SkillTest, AWonLevelIsScoredByTheShotsAboveOrBelowTheUsual) {
  struct Case {
    int shots;
    float usual;
    int skill;
  };
  // The score stays between -10 and 10, and small differences count nothing: 21 shots of 20 give
  // 0, 22 give -1.
  for (const Case& c : {Case{20, 20, 0}, Case{18, 20, 1}, Case{25, 20, -2}, Case{1, 20, 10}, Case{60, 20, -10},
                        Case{6, 5, -1}, Case{31, 30, 0}, Case{21, 20, 0}, Case{22, 20, -1}}) {
    EXPECT_EQ(Profiler()->CalculateSkill(1, c.shots, c.usual), c.skill) << c.shots << " of " << c.usual;
  }
  // Level 41 is beyond those entered, so it scores 0 where level 1 gets 10 for the same shots.
  EXPECT_EQ(Profiler()->CalculateSkill(41, 1, 20), 0);
}

TEST_F(SkillTest, TheScoreGivesOrTakesAShareOfTheShots) {
  // Repeated because the result varies within a range.
  for (int i = 0; i < 50; i++) {
    const int shots = Profiler()->GetBallsForSkill(-3, 20, 30);
    EXPECT_TRUE(shots >= 5 && shots <= 7) << shots;
  }
  // A negative score adds shots and a positive one takes them away.
  EXPECT_EQ(Profiler()->GetBallsForSkill(-10, 25, 30), 15);
  EXPECT_EQ(Profiler()->GetBallsForSkill(10, 25, 30), -10);
  EXPECT_EQ(Profiler()->GetBallsForSkill(0, 25, 30), 0);
}

TEST_F(SkillTest, NewerLevelsWeighMore) {
  Profiler()->levelToSkillMap = {{1, 10}, {3, -6}};
  // The divisor is the sum of the level numbers that have a score, 1 + 3.
  EXPECT_EQ(Profiler()->GetPastSkillScore(4), -2);  // (10 x 1 - 6 x 3) / 4
  EXPECT_EQ(Profiler()->GetPastSkillScore(1), 0);
}

TEST_F(SkillTest, ALevelKeepsItsNumberOfShots) {
  // Nine wins are too few for any change; with twelve, level 30 gets shots but level 25 still does
  // not.
  Win(9, 30);
  EXPECT_EQ(Profiler()->GetExtraSkillBallsInternal(30), 0);
  Win(12, 30);
  EXPECT_EQ(Profiler()->GetExtraSkillBallsInternal(25), 0);
  EXPECT_TRUE(Profiler()->levelToBallsReward.IsEmpty());
  const int shots = Profiler()->GetExtraSkillBallsInternal(30);
  EXPECT_GT(shots, 5);
  // Now the player looks skilled. Level 30 keeps the number it was given, even over a restart,
  // while level 31, asked for the first time, loses shots.
  Win(12, 10);
  game.Restart();
  AddLevels();
  EXPECT_EQ(Profiler()->GetExtraSkillBallsInternal(30), shots);
  EXPECT_LT(Profiler()->GetExtraSkillBallsInternal(31), 0);
}

TEST_F(SkillTest, NothingChangesWithoutTheMakersWord) {
  // The same wins give level 30 more than five shots when the Internal method is asked.
  Win(12, 30);
  EXPECT_EQ(Profiler()->GetExtraSkillBalls(30), 0);
  EXPECT_TRUE(Profiler()->levelToBallsReward.IsEmpty());
  EXPECT_NE(game.ReadLog().find("Skill profiler is disabled in config"), std::string::npos);
}
