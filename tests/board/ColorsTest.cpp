/*
 * Checks which colors the board hands to the launcher. Add fills the empty board row by row, and
 * the tests then draw from it. As the draws are random, a test either counts many of them or
 * builds a board on which one answer is right.
 */
#include <gtest/gtest.h>

#include "LevelScene.h"
#include "board/bubbles/BubbleIds.h"
#include "config/QivFireConfig.h"

namespace {

class ColorsTest : public testing::Test {
 protected:
  void Add(int count, int id) {
    // Ten to a row and each row below the last, counted on across calls: the 31st bubble gets
    // column 0, row -3. What is added last hangs lowest.
    for (int i = 0; i < count; i++, added++) board.CreateBubbleAt(added % 10, -(added / 10), id);
  }
  List<int> Ask(int times) {
    List<int> colors;
    for (int i = 0; i < times; i++) colors.push_back(board.GetNextCannonBubble());
    return colors;
  }

  LevelScene scene;
  BubbleBoard& board = scene.Empty();
  int added = 0;
};

TEST_F(ColorsTest, TheLauncherGetsColorsOfTheBoardByTheirShare) {
  Add(30, 1);
  Add(20, 3);
  Add(40, BubbleIds::STONE);
  std::map<int, int> drawn;
  for (int i = 0; i < 3000; i++) drawn[board.GetRandomColor()]++;
  EXPECT_EQ(drawn.size(), 2u);
  // Stones don't count, so color 1 has 30 of 50 shares and is expected 3000 * 0.6 = 1800 times;
  // chance alone hardly strays by 120.
  EXPECT_NEAR(drawn[1], 1800, 120);
}

TEST_F(ColorsTest, NoColorComesFourTimesInARow) {
  Add(38, 1);
  EXPECT_EQ(Ask(5), List<int>(5, 1));  // there is no other
  // Otherwise the five just drawn would count towards the next row.
  board.CannonBubbleOrderSaverList.clear();
  // With 38 against 2, rows far longer than three would be usual in 500 draws if nothing stopped
  // them.
  Add(2, 2);
  int row = 0, longest = 0, last = 0;
  for (const int color : Ask(500)) {
    row = color == last ? row + 1 : 1;
    longest = std::max(longest, row);
    last = color;
  }
  EXPECT_EQ(longest, 3);
}

TEST_F(ColorsTest, TheFirstOneComesFromTheLowestRow) {
  Add(30, 1);
  Add(3, 4);
  board.UpdateBoardedBubbles();
  for (int i = 0; i < 20; i++) EXPECT_EQ(board.GetFirstRandomBubble(), 4);
}

TEST_F(ColorsTest, WithoutColorsOnTheBoardThereIsNone) {
  EXPECT_EQ(board.GetNextCannonBubble(), 0);
  Add(1, BubbleIds::STONE);
  EXPECT_EQ(board.GetNextCannonBubble(), -1);
}

// After five shots in vain, two of three come from what hangs lowest.
TEST_F(ColorsTest, WhoMissesForLongIsHelped) {
  Add(60, 1);
  // These fill the two lowest rows, so the 18 lowest bubbles are all of color 2.
  Add(18, 2);
  const auto helpedTurns = [&] {
    List<int> turns;
    board.minBubbleCount = 1000;
    board.HelpedTurns = 0;
    for (int i = 0; i < 13; i++) {
      board.GetNextCannonBubble();
      turns.push_back(board.HelpedTurns);
    }
    return turns;
  };
  EXPECT_EQ(helpedTurns(), List<int>(13, 0));
  RemoteSetting<bool>("enable_player_helper", true);
  // Read after each draw: six times 0, then the seventh and eighth are helped and count 1 and 2,
  // the ninth isn't and sets it back to 0.
  EXPECT_EQ(helpedTurns(), (List<int>{0, 0, 0, 0, 0, 0, 1, 2, 0, 1, 2, 0, 1}));
  RemoteSetting<bool>("enable_player_helper", false);
  EXPECT_EQ(board.GetMissHelperBubble(18), 2);
}

TEST_F(ColorsTest, CheckpointLevelsGiveRunsOfTheirTable) {
  Add(20, 7);
  Add(10, 6);
  scene.controller->remainBubbleShoot = 8 + 6 + 2;
  board.SetExtraBubbles();
  List<int> given;
  for (int i = 0; i < 5; i++) given.push_back(board.GetRandomBubble(1, 0));
  // Only 6 and 7 hang on the board, so neither this first color nor the 5 in third place can have
  // been drawn from it.
  EXPECT_TRUE(given[0] == 2 || given[0] == 3);
  EXPECT_EQ(given[2], 5);
  EXPECT_EQ((List<int>{given[1], given[3], given[4]}), (List<int>{6, 7, 6}));
}

}  // namespace
