/*
 * Loads levels of the game and checks what comes of them: a bubble for each cell, goals that agree
 * with the level table, boards that repeat with the same seed, and identifiers split into kind and
 * cargo. The log is a second witness, so several tests clear it before they count errors or look
 * for a message. A board that can't be read is tried twice, once through LevelScene alone and once
 * through the whole game, where it has to end on the map again.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "LevelScene.h"
#include "board/MapData.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "core/Constants.h"
#include "engine/base/Log.h"
#include "engine/world/Scenes.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"

namespace {

int Errors() {
  const auto lines = Log::Lines();
  return static_cast<int>(
      std::count_if(lines.begin(), lines.end(), [](const Log::Line& line) { return line.kind == LogKind::Error; }));
}

bool HasLogged(const std::string& text) {
  const auto lines = Log::Lines();
  return std::any_of(lines.begin(), lines.end(),
                     [&](const Log::Line& line) { return line.text.find(text) != std::string::npos; });
}

std::vector<int> Identifiers(const BubbleBoard& board) {
  std::vector<int> ids;
  for (const auto& bubble : board._bubbleList) ids.push_back(bubble->originalId);
  return ids;
}

TEST(Loading, AllLevelsHaveABubbleForEachOfTheirCells) {
  LevelScene scene;
  for (int level = 1; level <= 30; level++) {
    Log::Clear();
    BubbleBoard& board = scene.Load(level);
    EXPECT_TRUE(board.isDoneLoading()) << level;
    EXPECT_EQ(board._bubbleList.Count(), board.mapData->BubbleData.Count()) << level;
    EXPECT_EQ(Errors(), 0) << level;
    for (const auto& bubble : board._bubbleList) EXPECT_TRUE(bubble->ShowingPart) << bubble->ToIdString();
    // The counts of all kinds together make the goal, which LevelScene took from SquirrelBirds in
    // the table.
    int goals = 0;
    for (const auto& [kind, count] : board.colorCount) goals += count;
    EXPECT_EQ(goals, scene.controller->requiredSquirrel) << level;
  }
}

// All that can be played: the table's own levels and the boards of second attacks.
TEST(Loading, EveryBoardFitsItsRowInTheTable) {
  LevelScene scene;
  Log::Clear();
  const auto load = [](int board) {
    MapData map;
    map.LoadDataFromBundle(board);
    return MakeShared<MapData>(map);
  };
  for (int level = 1; level <= 4000; level++) {
    const auto row = GlobalData::GetLevelConfig(level);
    const auto map = load(level);
    ASSERT_EQ(BubbleBoard::CountSquirrel(map), row->SquirrelBirds) << level;
    // Comparing two truths checks both ways: a level of this type that has squirrels fails, and so
    // does one of another type that has none. The three checks below work alike.
    EXPECT_EQ(row->SquirrelBirds == 0, row->LevelType == int(LevelType::LeadTheBird)) << level;
    EXPECT_EQ(BubbleBoard::IsCircularLevel(*map), row->LevelType == int(LevelType::Circular)) << level;
    EXPECT_EQ(BubbleBoard::HasBigBird(*map), row->LevelType == int(LevelType::BigBird)) << level;
    EXPECT_EQ(BubbleBoard::HasFeedTheHamsterLevel(*map), row->LevelType == int(LevelType::FeedTheHamster)) << level;
    EXPECT_GT(row->Balls, 5) << level;
    EXPECT_TRUE(0 < row->StarOneScore && row->StarOneScore < row->StarTwoScore &&
                row->StarTwoScore < row->StarThreeScore)
        << level;
  }
  for (int level = 4001; level <= GlobalData::MAX_SUPPORTED_LEVELS; level++) {
    const int board = GlobalData::GetCurrentLevelMapped(level, false);
    // 4001 leaves 41 when divided by 180, so it may be played on board 41, 221 or another with
    // that remainder.
    EXPECT_TRUE(board <= 4000 && board % 180 == level % 180) << level;  // with the same kind of boss
    if (level % 100 != 0) continue;
    EXPECT_GT(BubbleBoard::CountSquirrel(load(GlobalData::GetCurrentLevelMapped(level, true))), 0) << level;
  }
  EXPECT_EQ(Errors(), 0);
}

TEST(Loading, TheSameSeedGivesTheSameBoard) {
  std::vector<int> before;
  for (int time = 0; time < 2; time++) {
    // Declared inside the loop: its constructor seeds the generator again, and the first scene has
    // to end before the second starts the app.
    LevelScene scene;
    const std::vector<int> now = Identifiers(scene.Load(16));
    EXPECT_TRUE(before.empty() || now == before);
    before = now;
  }
}

TEST(Loading, TheLowestRowsAreInView) {
  LevelScene scene;
  BubbleBoard& board = scene.Load(12);  // 13 rows
  board.UpdateBoardedBubbles();
  // Of 13 rows eight stay below the top limit, so the board is lifted by five.
  EXPECT_FLOAT_EQ(board.gameObject->Position().y, scene.controller->topLimit() + 5 * BubbleBoard::rowPitch);
  EXPECT_EQ(board.lowestBubbleY, -12);
  float left = 0, right = 0;
  for (const auto& bubble : board._bubbleList) {
    left = std::min(left, bubble->gameObject->Position().x);
    right = std::max(right, bubble->gameObject->Position().x);
  }
  EXPECT_NEAR(left, -right, 0.001f);
}

// The row of a late level names a board that isn't there.
void LoseBoardOf(int level) {
  constexpr int missing = 9999;
  // 9999 gets a full row in the table, so that only its grid is missing. For a level past 4000
  // StarOneScore holds the number of the board to play.
  GlobalData::LevelConfigDataMap->Set(missing, GlobalData::GetLevelConfig(30));
  GlobalData::LevelConfigDataMap->Get(level)->StarOneScore = missing;
}

TEST(Loading, ALevelWithoutAGridNeverStarts) {
  LevelScene scene;
  Log::Clear();
  LoseBoardOf(4001);
  BubbleBoard& board = scene.Load(4001);
  EXPECT_FALSE(board.isDoneLoading());
  EXPECT_TRUE(HasLogged("Level 9999 can't be played"));
}

TEST(Loading, ALevelWithoutAGridLeadsBackToTheMap) {
  Driver game;
  game.RunUntil([] { return Constants::Levels::IsMenu() && !Scenes::FindObject("Loader"); });
  MapFlow::AutoScrollFinished = true;
  LoseBoardOf(4001);
  GlobalData::Level = 4001;
  MapGameSceneTransitioner::Instance()->ForceLoadGameScene();
  game.RunUntil([] { return HasLogged("Level 9999 can't be played"); });
  // Waited for only after the message, since the map may still be on before the level is tried.
  game.RunUntil([] { return MapGameSceneTransitioner::Instance()->IsMapModeOn(); });
}

TEST(Loading, IdentifiersDecodeIntoKindAndCargo) {
  LevelScene scene;
  BubbleBoard& board = scene.Empty();
  // With three digits the hundreds are the kind and the rest the cargo: 305 is kind 3 with 5.
  // 3004, 4003 and 5006 have the kind in the last digit and ten times the thousands as cargo: 3004
  // is 4 with 30. 608, 28 and 7002 follow neither rule.
  const struct {
    int id, kind, special;
    bool frozen = false;
  } cases[] = {
      {3, 3, 0},    {305, 3, 5},   {504, 5, 4, true}, {207, 2, 7},         {608, 8, 8},   {1000, 10, 0},
      {28, 13, 28}, {3004, 4, 30}, {4003, 3, 40},     {5006, 6, 50, true}, {7002, 70, 2}, {14, 14, 0},
      {20, 20, 0},  {27, 27, 0},   {43, 43, 0},       {44, 44, 0},         {23, 23, 0},   {24, 24, 0},
      {61, 61, 0},  {62, 62, 0},   {29, 29, 0},       {15, 15, 0},         {17, 17, 0},   {402, 4, 2},
      {103, 1, 3},  {201, 2, 1},   {511, 5, 11},      {512, 5, 12},        {513, 5, 13},
  };
  Log::Clear();
  for (const auto& [id, kind, special, frozen] : cases) {
    const int made = board._bubbleList.Count();
    // Fills rows of ten by the number of bubbles so far: the thirteenth, with 12 before it, goes
    // to (2, -1).
    const auto bubble = board.CreateBubbleAt(made % 10, -(made / 10), id);
    EXPECT_EQ(bubble->ID, kind) << id;
    EXPECT_EQ(bubble->special, special) << id;
    EXPECT_EQ(bubble->isFreezed, frozen) << id;
    EXPECT_EQ(static_cast<bool>(bubble->ShowingPart), id != 1000) << id;
  }
  // The last line is only asked for when the check fails, and then the log has at least one.
  EXPECT_EQ(Errors(), 0) << Log::Lines().back().text;
  board._bubbleList[0]->SetBubbleColor(0, false, false);
  EXPECT_TRUE(HasLogged(" Id = 0"));
}

}  // namespace
