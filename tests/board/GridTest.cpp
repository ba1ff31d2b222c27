/*
 * Checks the geometry and the links of a board filled by hand: where a cell lies, which cell a
 * place belongs to, who is whose neighbour, and how far the board is lifted. Each test starts with
 * the empty board of a fresh scene, puts bubbles in with CreateBubbleAt, which links them as they
 * come, and then reads the result. Cells count x to the right and y downwards from 0, so the row
 * below the ceiling is -1.
 */
#include <gtest/gtest.h>

#include "LevelScene.h"

namespace {

using Cell = BubbleBoard::Cell;

class GridTest : public testing::Test {
 protected:
  LevelScene scene;
  // Must stay below scene: members are initialised in the order of their declaration, and this one
  // calls into it.
  BubbleBoard& board = scene.Empty();

  // Where the found bubbles hang, in their order.
  static List<Cell> Cells(const List<Ref<Bubble>>& bubbles) {
    List<Cell> cells;
    for (const auto& bubble : bubbles) cells.push_back({bubble->positionX, bubble->positionY});
    return cells;
  }
};

TEST_F(GridTest, EverySecondRowIsShifted) {
  // The ceiling is shifted, the row below it isn't; a level may have it the other way round.
  EXPECT_EQ(board.GetBubbleLocalPosition(2, 0), Vector3(2 * 0.425f + 0.2125f, 0, -0.5f));
  EXPECT_EQ(board.GetBubbleLocalPosition(2, -1), Vector3(2 * 0.425f, -0.38500002f, -0.5f));
  board.mapData->isStartWithLeft = true;
  EXPECT_EQ(board.GetBubbleLocalPosition(2, 0), Vector3(2 * 0.425f, 0, -0.5f));
}

TEST_F(GridTest, PlacesBelongToTheNearestCell) {
  for (const int y : {0, -1, -2, -7}) {
    for (const int x : {0, 3, 10}) EXPECT_EQ(board.CellAt(board.GetBubbleLocalPosition(x, y)), (Cell{x, y}));
  }
  // Halfway between two rows the even one has it.
  EXPECT_EQ(board.CellAt({0, -0.5f * BubbleBoard::rowPitch, 0}).y, 0);
  // This line and the one before it tell rounding to even from the other ways: rounding halves up
  // would give 0 and -1, rounding them away from zero -1 and -2.
  EXPECT_EQ(board.CellAt({0, -1.5f * BubbleBoard::rowPitch, 0}).y, -2);
}

TEST_F(GridTest, NeighboursKnowEachOther) {
  const auto left = board.CreateBubbleAt(3, -1, 1), right = board.CreateBubbleAt(5, -1, 1);
  const auto topLeft = board.CreateBubbleAt(3, 0, 1), topRight = board.CreateBubbleAt(4, 0, 1);
  const auto bottomLeft = board.CreateBubbleAt(3, -2, 1), bottomRight = board.CreateBubbleAt(4, -2, 1);
  const auto middle = board.CreateBubbleAt(4, -1, 1);
  board.SetBubbleLinks(middle);  // once more changes nothing
  // Left, the two above, right, the two below: the searches walk the links in this order.
  EXPECT_EQ(Cells(middle->linkedBubbles), (List<Cell>{{3, -1}, {3, 0}, {4, 0}, {5, -1}, {3, -2}, {4, -2}}));
  EXPECT_EQ(middle->TopLeft, topLeft);
  EXPECT_EQ(topLeft->BottomRight, middle);
  EXPECT_EQ(middle->BottomRight, bottomRight);
  EXPECT_EQ(left->Right, middle);
  EXPECT_EQ(left->RightPos, middle->gameObject->LocalPosition());

  middle->DisconnectBubble(false);
  for (const auto& bubble : {left, right, topLeft, topRight, bottomLeft, bottomRight}) {
    EXPECT_FALSE(bubble->linkedBubbles.Contains(middle));
  }
  EXPECT_FALSE(topLeft->BottomRight);
  EXPECT_FALSE(middle->TopLeft);
}

TEST_F(GridTest, SearchesFollowTheOrderOfTheLinks) {
  // Red from (0, 0) to (3, 0), the third one frozen, and a yellow one below.
  for (int x = 0; x < 4; x++) board.CreateBubbleAt(x, 0, x == 2 ? 504 : 5);
  board.CreateBubbleAt(1, -1, 1);
  const auto start = board.GetBubbleAtGrid(0, 0);
  start->rootDelay = start;

  List<Ref<Bubble>> sameColor{start};
  board.GetConnectedBubble(start, sameColor);
  EXPECT_EQ(Cells(sameColor), (List<Cell>{{0, 0}, {1, 0}}));

  List<Ref<Bubble>> all{start};
  board.GetConnectedBubble(start, all, -1, 1);
  EXPECT_EQ(Cells(all), (List<Cell>{{0, 0}, {1, 0}, {2, 0}, {3, 0}, {1, -1}}));
  EXPECT_EQ(all[3]->dieDelayCount, 3);
  // (1, -1) touches the start, but the search goes deep first and runs along the row before it
  // looks below. It gets there from (1, 0), so its count is 2 and not 1.
  EXPECT_EQ(all[4]->dieDelayCount, 2);

  List<Ref<Bubble>> near, further;
  board.GetConnectedBubble(start, near, 1, 1);
  EXPECT_EQ(Cells(near), (List<Cell>{{1, 0}, {1, -1}}));
  board.GetConnectedBubble(start, further, 2, 1);
  EXPECT_EQ(further[1], start);  // reached back through its first neighbour
}

TEST_F(GridTest, TheLowestBubbleSetsTheHeightOfTheBoard) {
  for (int y = 0; y > -10; y--) board.CreateBubbleAt(4, y, 1);
  const float top = scene.controller->topLimit();
  board.gameObject->SetPosition({-2.11f, top, 0});
  scene.pool->gameObject->SetPosition({-2.11f, top, 0});
  int steps = 0;
  do {
    board.UpdateBoardedBubbles();
    board.UpdateMoving();
    steps++;
  } while (board.needUpdateMoving);
  // Eight rows fit, so ten rows lift the board by two: 2 * 0.385 = 0.77 takes 25 steps of 0.03 and
  // a last one of 0.02.
  EXPECT_EQ(steps, 26);  // two rows by 0.03 each, then the rest at once
  EXPECT_FLOAT_EQ(board.gameObject->Position().y, top + 2 * 0.385f);
  EXPECT_EQ(scene.pool->gameObject->Position(), board.gameObject->Position());
  EXPECT_EQ(board.GetNumberOfRemainingRows(), 9);
  EXPECT_EQ(board.MinYSplash(), -1);
}

}  // namespace
