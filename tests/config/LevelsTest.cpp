/*
 * Checks how a level number leads to a table row, a kind of boss and a board, and how tables and
 * number grids are read from text. Most tests change rows or GlobalData::Level and then compare
 * what the static lookups return. They may alter the shared tables freely, because each test
 * starts its own app and loads the tables anew. Two tests near the end go through the shipped
 * tables and boards themselves.
 */
#include <gtest/gtest.h>

#include <bitset>

#include "config/ConfigDownloader.h"
#include "config/GlobalData.h"
#include "config/LevelsConfigDownloader.h"
#include "config/MyUtilities.h"
#include "core/loading/QivAssetBundleManager.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"

namespace {

using Row = GlobalData::LevelConfigData;

class LevelsTest : public testing::Test {
 protected:
  LevelsTest() {
    App::Start(App::WithContent({.handDriven = true}));
    GlobalData::LoadLevelData();
    // Drops what loading has logged, so that the tests below count only their own lines.
    Log::Clear();
  }
  ~LevelsTest() override { App::Quit(); }

  // Stores a copy under the row's own level and replaces a row that is already there. The values
  // stand for level, squirrel birds, balls, three star scores, game mode and level type.
  static void Add(const Row& row) { GlobalData::LevelConfigDataMap->Set(row.Level, MakeShared<Row>(row)); }
  static int Errors() {
    const auto lines = Log::Lines();
    return static_cast<int>(
        std::count_if(lines.begin(), lines.end(), [](const Log::Line& line) { return line.kind == LogKind::Error; }));
  }
};

TEST_F(LevelsTest, LevelsBeyondTheTableComeRoundAgain) {
  // The table ends at 9900. The expected numbers fit (level - 9900) % 7890 + 2010 for the level
  // and (level - 9900) % 7900 + 2000 for the second witch. So 17790 leaves the remainder 0 and
  // gives 2010 in the first case, but 7890 and thus 9890 in the second.
  const struct {
    int level, supported, secondWitch;
  } cases[] = {{1, 1, 1},           {9900, 9900, 9900},  {9901, 2011, 2001},
               {17790, 2010, 9890}, {17791, 2011, 9891}, {17800, 2020, 2000}};
  for (const auto& [level, supported, secondWitch] : cases) {
    EXPECT_EQ(GlobalData::GetMaxSupportedLevel(level), supported) << level;
    EXPECT_EQ(GlobalData::GetMaxSupportedSecondWitchLevel(level), secondWitch) << level;
  }
  GlobalData::Level = 90;
  // The second attack is reported under a number of its own, 10000 above the level.
  EXPECT_EQ(GlobalData::GetReportingLevel(true), 10090);
  EXPECT_EQ(GlobalData::GetReportingLevel(false), 90);
}

// The win menu counts by the row of the second attack, the map by that of the level.
TEST_F(LevelsTest, BothAttacksOfADoubleBossAskForTheStarsOfTwoBoards) {
  const auto stars = [](int level, bool isSecondAttack) {
    const auto row = GlobalData::LevelConfigDataMap->Get(GlobalData::GetCurrentLevelMapped(level, isSecondAttack));
    return std::array{row->StarOneScore, row->StarTwoScore, row->StarThreeScore};
  };
  // Double bosses come at multiples of 90, and the rows of their second attacks at multiples of
  // 100. The last pair is 8910 and 9900, so no number here wraps round.
  for (int boss = 1; boss < 100; boss++) EXPECT_EQ(stars(90 * boss, false), stars(100 * boss, true)) << 90 * boss;
  // Level 45 has a single mini boss, so two boards must ask for clearly more than one.
  EXPECT_GT(stars(90, false)[2], 1.5 * stars(45, false)[2]);
}

TEST_F(LevelsTest, TheServersFixComesBeforeAllElse) {
  // The fix is looked up once: 5 becomes 9901, which then wraps to 2011 and is not looked up again
  // to become 7.
  ConfigDownloader::Instance()->config()->LevelMapFix = {{5, 9901}, {9901, 7}};
  EXPECT_EQ(GlobalData::GetMaxSupportedLevel(5), 2011);
  EXPECT_EQ(GlobalData::GetMaxSupportedLevel(9901), 7);
  EXPECT_EQ(GlobalData::GetMaxSupportedLevel(6), 6);
  // A fix that names no usable level is ignored, and the level stays as it is.
  for (const int mistyped : {0, -5, 75061}) {
    ConfigDownloader::Instance()->config()->LevelMapFix = {{5, mistyped}};
    EXPECT_EQ(GlobalData::GetMaxSupportedLevel(5), 5);
  }
}

TEST_F(LevelsTest, LateRowsNameTheLevelThatIsPlayed) {
  // In a row this late, the place of the first star score holds the number of the level to play
  // instead.
  Add({4500, 0, 0, 17, 0, 0, 0, 0});
  Add({4110, 0, 0, 18, 0, 0, 0, 0});
  Add({4111, 0, 0, 3999, 0, 0, 0, 0});
  GlobalData::LevelConfigDataMap->Remove(3999);
  EXPECT_EQ(GlobalData::GetCurrentLevelMapped(4500, false), 17);
  EXPECT_EQ(GlobalData::GetCurrentLevelMapped(17, false), 17);
  EXPECT_EQ(GlobalData::GetLevelConfig(4500)->Level, 17);
  // 12000 first comes round to 4110, since 2100 + 2010 = 4110, and that row names 18.
  EXPECT_EQ(GlobalData::GetLevelConfig(12000)->Level, 18);
  EXPECT_EQ(Errors(), 0);
  EXPECT_FALSE(GlobalData::GetLevelConfig(4111));
  EXPECT_FALSE(GlobalData::GetLevelConfig(3999));
  // Each of the two failed lookups returns nothing and logs one error; the lookups before them
  // logged none.
  EXPECT_EQ(Errors(), 2);
}

TEST_F(LevelsTest, EveryFifteenthLevelHasABoss) {
  // 15 is an ordinary boss, 45 a mini boss, 60 a giant minion, and 90 and 180 are double bosses. A
  // level is only one of these special kinds, though all of them count as dragon levels.
  const struct {
    int level;
    bool boss, mini, witch, giant;
  } cases[] = {{14, false, false, false, false}, {15, true, false, false, false}, {45, true, true, false, false},
               {60, true, false, false, true},   {90, true, false, true, false},  {180, true, false, true, false}};
  for (const auto& [level, boss, mini, witch, giant] : cases) {
    GlobalData::Level = level;
    // With 0 the current level is meant, so GlobalData::Level has to be set first, as for
    // isGiantMinionLevel().
    EXPECT_EQ(GlobalData::IsDragonLevel(0), boss) << level;
    EXPECT_EQ(GlobalData::IsDragonMiniBossLevel(level), mini) << level;
    EXPECT_EQ(GlobalData::IsDragonDoubleBossLevel(level), witch) << level;
    EXPECT_EQ(GlobalData::isGiantMinionLevel(), giant) << level;
  }
  EXPECT_EQ(GlobalData::GetNextDragonLevel(100, EnemyTheme::Boss), 180);
  // The search begins after the given level and goes by multiples of 45. That is why it finds 90,
  // although IsDragonMiniBossLevel(90) is false.
  EXPECT_EQ(GlobalData::GetNextDragonLevel(45, EnemyTheme::MiniBoss), 90);
  EXPECT_EQ(GlobalData::GetPrevDragonLevel(100, EnemyTheme::MiniBoss), 90);
}

TEST_F(LevelsTest, TheRowTellsTheKindExceptWithABoss) {
  // Game mode 7 and level type 4 are set in all combinations that matter. On boss level 15 both
  // are overruled; 16 and 17 have no boss, so their rows decide.
  Add({15, 0, 0, 0, 0, 0, 7, 4});
  Add({16, 0, 0, 0, 0, 0, 7, 0});
  Add({17, 0, 0, 0, 0, 0, 0, 4});
  EXPECT_EQ(GlobalData::GetLevelGameMode(15), GameMode::Fruits);
  EXPECT_EQ(GlobalData::GetLevelType(15), LevelType::Normal);
  EXPECT_TRUE(GlobalData::IsChariotLevel(16));
  GlobalData::Level = 17;
  EXPECT_TRUE(GlobalData::IsLeadTheBirdLevel());
  // A negative number stands for the current level, here 17.
  EXPECT_TRUE(GlobalData::IsLeadTheBirdLevel(-3));
  EXPECT_TRUE(GlobalData::IsHavingAnyLevelType());
}

TEST_F(LevelsTest, TheStorysTableTakesTheMainOnesPlaceForAWhile) {
  GlobalData::LoveTaleLevelConfigDataMap->Set(19, MakeShared<Row>(19, 0, 44, 0, 0, 0, 0, 0));
  GlobalData::SetLoveTaleLevel(3, 2);
  EXPECT_EQ(GlobalData::GetCurrentLevel(), 19);
  GlobalData::EnterLoveTaleMode();
  EXPECT_EQ(GlobalData::GetLevelConfig(19)->Balls, 44);
  // Shows that the whole table was exchanged, not merged: the only row is the one added above.
  EXPECT_EQ(GlobalData::LevelConfigDataMap->Count(), 1);
  GlobalData::ExitLoveTaleMode();
  EXPECT_GT(GlobalData::LevelConfigDataMap->Count(), 1);
}

TEST_F(LevelsTest, TablesAreReadRowByRow) {
  // Commas and tabs, blank lines, a heading and Windows line ends are all accepted, and empty
  // fields read as 0. The balls of level 5 are the average 20 plus 7 from the seventh column, so
  // 27.
  const auto table = LevelsConfigDownloader::ParseLevelConfig(
      "VERSION\t15\r\n\r\nlevel,a,b\r\n5,1000,2000,3000,20,,7,1,,,0\r\n7,1,2,3,4,5,6,7,8,9,1,2\r\n"
      "7\t10\t20\t30\t4\t5\t6\t8\t8\t9\t5\t0\r\n8, 1,2,3,4,5,6,7,8,9,1,2\r\n9,1,2\r\n"
      "10,1,2,3,9,0,-9,1,0,0,0,0\r\n11,1,2,3,2147483647,0,0,1,0,0,0,0\r\n");
  EXPECT_EQ(table.Version, 15);
  ASSERT_EQ(table.Data.Count(), 2);
  EXPECT_EQ(table.Data[5]->ToText(),
            "[LevelConfigData: Level=5, SquirrelBirds=1, Balls=27, StarOneScore=1000, StarTwoScore=2000, "
            "StarThreeScore=3000, GameMode=0,LevelType=0]");
  EXPECT_EQ(table.Data[5]->AverageBalls, 20);
  // Of two rows for one level the later wins, without an error.
  EXPECT_EQ(table.Data[7]->StarOneScore, 10);
  // Dropped are level 8 for the blank before a number, 9 for its missing columns, 10 because 9 - 9
  // leaves no balls, and 11 for a ball count at the top of the int range.
  EXPECT_EQ(Errors(), 4);

  // Without a version line the version is 0. Eleven columns are enough, and a heading between rows
  // is skipped.
  const auto bare = LevelsConfigDownloader::ParseLevelConfig("5,1,2,3,4,5,6,7,8,9,1\nLevel\n6,1,2,3,4,5,6,7,8,9,1");
  EXPECT_EQ(bare.Version, 0);
  EXPECT_EQ(bare.Data.Count(), 2);
}

TEST_F(LevelsTest, NumberGridsTakeWhateverComes) {
  // Separators in a row count as one, so "1,,2" has two numbers; the third is filled up with 0 and
  // a warning is logged. Numbers beyond the width are cut off, also with a warning. A word becomes
  // -1 silently.
  const struct {
    const char* text;
    std::vector<std::vector<int>> grid;
    int warnings;
  } cases[] = {{"", {}, 0},
               {"1 2 3\r\n\r\n4,5,\t6\r\n", {{1, 2, 3}, {4, 5, 6}}, 0},
               {"1,,2", {{1, 2, 0}}, 1},
               {"7 x 9", {{7, -1, 9}}, 0},
               {"1 2 3 4", {{1, 2, 3}}, 1}};
  for (const auto& [text, expected, warnings] : cases) {
    Log::Clear();
    const IntGrid grid = MyUtilities::ParseFileData(text, 3);
    // Must stop the test on a mismatch, because the loop below uses the grid's row count to index
    // the expected rows.
    ASSERT_EQ(grid.Rows(), static_cast<int>(expected.size())) << text;
    for (int row = 0; row < grid.Rows(); row++) {
      for (int column = 0; column < 3; column++) EXPECT_EQ(grid.At(row, column), expected[row][column]) << text;
    }
    EXPECT_EQ(Log::Lines().size(), static_cast<size_t>(warnings)) << text;
  }
}

// What the game ships with fits together.
TEST_F(LevelsTest, EveryLevelHasItsBoard) {
  EXPECT_GE(GlobalData::PointReward->Rows(), 2);
  for (const auto& [level, row] : *GlobalData::LevelConfigDataMap) {
    // Later rows can name another level to play, so a board under their own number is not asked
    // for.
    if (level > 4000) continue;
    // Bundles hold a thousand levels each: 1000 gives 1, 1001 gives 1001, and 2500 is looked for
    // in levelbundle2001_3000.
    const int first = (level - 1) / 1000 * 1000 + 1;
    const std::string bundle = "levelbundle" + std::to_string(first) + "_" + std::to_string(first + 999);
    const std::string text = QivAssetBundleManager::LoadingLevelFromBundle(bundle, level);
    EXPECT_GT(MyUtilities::ParseFileData(text, 21).Rows(), 0) << level;
    EXPECT_GT(row->Balls, 0) << level;
  }
  EXPECT_EQ(Log::Lines().size(), 0u);
}

// A player sees the lowest nine rows first. Only round and climbing boards are always the same.
TEST_F(LevelsTest, BoardsWithinTwentyLevelsLookDifferent) {
  constexpr int rows = 9, columns = 21;
  std::map<int, std::bitset<rows * columns>> outlines;
  for (int level = 31; level <= 1000; level++) {
    const auto type = GlobalData::GetLevelType(level);
    if (type == LevelType::Circular || type == LevelType::LeadTheBird) continue;
    const std::string text = QivAssetBundleManager::LoadingLevelFromBundle("levelbundle1_1000", level);
    const IntGrid grid = MyUtilities::ParseFileData(text, columns);
    auto& outline = outlines[level];
    // Only whether a cell is filled counts. Two boards of the same shape with different contents
    // are therefore alike here.
    for (int i = 0; i < rows * columns; i++) outline[i] = grid.At(i / columns, i % columns) != 0;
    for (const auto& [before, other] : outlines) {
      // The map already holds the current level, so it must be left out of its own comparison. At
      // least 13 of the 189 cells have to differ.
      if (before < level && before >= level - 20) EXPECT_GT((outline ^ other).count(), 12u) << before << ", " << level;
    }
  }
}

TEST_F(LevelsTest, CountriesHaveTwoCodes) {
  EXPECT_EQ(GlobalData::ISO_MAP().Count(), 251);
  EXPECT_EQ(GlobalData::ISO_MAP()["DEU"], "DE");
  EXPECT_EQ(GlobalData::ISO_MAP()["ZWE"], "ZW");
  // Not a code of ISO 3166-1, so a map made from the standard alone would lack it.
  EXPECT_EQ(GlobalData::ISO_MAP()["RKS"], "RK");
}

}  // namespace
