/*
 * Tests the level in which a bird climbs through gaps in the bubbles to the ceiling while an egg
 * hatches. The path finder is first tried alone on small drawn grids; the other tests open columns
 * of the real board, wait for the bird to move, and check grid, egg, mother and menus. Board rows
 * are negative downwards while grid rows are positive, so the two are converted by a change of
 * sign. Some tests leave or reload halfway to see that no bird is left over and the family is back
 * in place.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "characters/birds/AstarAgent.h"
#include "characters/birds/HatchlingSpine.h"
#include "characters/birds/MotherBirdSpine.h"
#include "economy/ItemManager.h"
#include "economy/boosts/AddBubbles.h"
#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "engine/world/Scenes.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/GameSceneController.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

namespace {

constexpr int climb = 14;

// A line is a row from the ceiling down, '#' a bubble. The first row is shifted to the right.
AstarPathFinding Cells(const std::vector<std::string>& rows) {
  // The size comes from the first line, so there must be at least one and the lines must be
  // equally long.
  AstarPathFinding cells(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()));
  for (size_t y = 0; y < rows.size(); y++) {
    for (size_t x = 0; x < rows[y].size(); x++) {
      cells.SetIsBlocked(static_cast<int>(x), static_cast<int>(y), rows[y][x] == '#');
    }
  }
  return cells;
}

class LeadTheBirdTest : public testing::Test {
 protected:
  AstarAgent& Bird() { return *game.Controller().BubbleBoard()->babyBird; }
  HatchlingSpine& Egg() { return *GameSceneController::Instance()->hatchling; }

  // Bursts all that hangs between these columns down from a row.
  void OpenWay(int fromRow, int fromColumn, int toColumn) {
    BubbleBoard& board = *game.Controller().BubbleBoard();
    for (const auto& bubble : board._bubbleList) {
      const bool isInWay = bubble->positionX >= fromColumn && bubble->positionX <= toColumn;
      // The board counts downwards in negative numbers: with fromRow 6, a bubble at positionY -6
      // or -9 goes and one at -5 stays.
      if (isInWay && -bubble->positionY >= fromRow) board._nextProcessList.push_back(bubble);
    }
    board.needUpdateBoard = true;
  }

  // Nobody is left behind on the map.
  void LeaveWhen(const std::function<bool()>& moment) {
    Log::Clear();
    // Columns 3 to 6 from row 0 are the whole way up, enough for the bird to reach the ceiling.
    OpenWay(0, 3, 6);
    game.RunUntil(moment);
    // A little further, so that the player leaves in the middle of the movement and not at its
    // first step.
    game.Run(0.3);
    MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
    game.Run(5);
    EXPECT_TRUE(Scenes::FindAll<AstarAgent>(Search::InactiveToo).empty());
    EXPECT_FALSE(Egg().gameObject->IsActive());
    // The egg must not be left without a parent when the climb is broken off.
    EXPECT_TRUE(Egg().gameObject->Parent());
    for (const Log::Line& line : Log::Lines()) EXPECT_NE(line.kind, LogKind::Exception) << line.text;
  }

  PlayedLevel game{climb};
};

}  // namespace

TEST(PathFindingTest, TakesTheShortestWayThroughGaps) {
  struct Case {
    const char* name;
    std::vector<std::string> rows;
    std::array<int, 4> ends;  // column and row of the start and the end
    std::string way;
  };
  // The start is left out of the way and the end is included. In "round a bubble" row 1 is open at
  // column 2 alone, so the way from 0:2 goes right to 1:2, up through 2:1 and back over 1:0 to
  // 0:0. An empty way stands both for no passage and for being there already. A blocked start
  // doesn't hold the bird.
  const Case cases[] = {
      {"straight up", {"...", "...", "..."}, {1, 2, 1, 0}, "1:1 1:0"},
      {"round a bubble", {"...", "##.", "..."}, {0, 2, 0, 0}, "1:2 2:1 1:0 0:0"},
      {"closed", {"...", "###", "..."}, {1, 2, 1, 0}, ""},
      {"already there", {"..."}, {1, 0, 1, 0}, ""},
      {"out of a cell that was taken", {"...", ".#."}, {1, 1, 0, 0}, "0:0"},
  };
  for (const Case& test : cases) {
    AstarPathFinding cells = Cells(test.rows);
    std::string way;
    for (const Node* node : cells.GetPath(test.ends[0], test.ends[1], test.ends[2], test.ends[3])) {
      way += (way.empty() ? "" : " ") + std::to_string(node->x) + ":" + std::to_string(node->y);
    }
    EXPECT_EQ(way, test.way) << test.name;
  }
}

TEST_F(LeadTheBirdTest, TheBirdStandsBelowTheBubblesAndKeepsAFreeRowThere) {
  AstarPathFinding& cells = *Bird().astar;
  const int rows = cells.grid.Rows();
  // The lowest row is the free one in which the bird stands, with a bubble right above it.
  EXPECT_EQ(Bird().CurrentNode, (AstarAgent::Cell{5, rows - 1}));
  EXPECT_TRUE(cells.IsBlocked(5, rows - 2));
  // 1 - rows is the lowest grid row in board terms: with 12 rows, -11 means row 11. Filling it
  // must add a free row underneath.
  Bird().UpdateNodeStatus(4, 1 - rows, true);
  EXPECT_EQ(cells.grid.Rows(), rows + 1);
  EXPECT_TRUE(cells.IsBlocked(4, rows - 1));
  EXPECT_FALSE(cells.IsBlocked(4, rows));
  EXPECT_EQ(cells.GetNode(4, rows).y, rows);

  // Fills the row just added, which makes the grid grow once more, so there are two new rows to
  // look at.
  Bird().UpdateNodeStatus(4, -rows, true);
  for (const int row : {rows, rows + 1}) {
    const float edge = game.Controller().BubbleBoard()->GetBubbleWorldPosition(10, -row).x;
    // Neighbouring rows are shifted against each other, so the last column may lie beyond the
    // right wall in one row and within it in the next. Added rows must block it accordingly.
    EXPECT_EQ(cells.IsBlocked(10, row), edge > GameplayController::RightWall);
  }
}

TEST_F(LeadTheBirdTest, TheEggHatchesWhileTheBirdClimbsToTheCeiling) {
  EXPECT_EQ(Egg().GetCurrentAnimation(), "Full egg");
  // Each opening reaches higher than the one before, so the bird climbs in three stages.
  for (const int row : {10, 6, 3}) {
    const int before = Bird().CurrentNode.y;
    OpenWay(row, 3, 6);
    game.RunUntil([this] { return Bird().IsMoving; });
    EXPECT_FALSE(game.CanShoot());
    // Higher and at rest again, since a changed row alone could be read in the middle of the
    // climb. A throw is noted as a failure here and the remaining rows are still tried.
    EXPECT_NO_THROW(game.RunUntil([&] { return Bird().CurrentNode.y < before && !Bird().IsMoving; }));
    EXPECT_NO_THROW(game.WaitForShot());
  }
  EXPECT_EQ(Egg().GetCurrentAnimation(), "Idle");
  EXPECT_GT(Egg().progressUI->progressBar->Value(), 0.4f);

  OpenWay(0, 3, 6);
  EXPECT_NO_THROW(game.RunUntil([this] { return Bird().CurrentNode.y == 0; }));
  EXPECT_FALSE(game.CanTap("HUD/Settings")) << "a level that is won can't be given up";
  const Ref<MotherBirdSpine> mother = GameSceneController::Instance()->motherBirdSpine;
  game.RunUntil([&] { return mother->isGameEnded; });
  // At the end the egg has been moved into the mother's nest.
  EXPECT_EQ(Egg().gameObject->Parent(), mother->GetNest().Get());
  EXPECT_NO_THROW(game.RunUntil([this] { return game.CanTap("WinMenu/Panel/Next"); }));
}

TEST_F(LeadTheBirdTest, NothingIsSoldOnceTheWayIsOpen) {
  // Plenty of gems, so that a lack of money isn't what prevents the purchase.
  ItemManager::Instance()->AddGems(5000, ReasonLabel::Testing);
  game.Controller().addTenBubbles->OnClick();
  game.RunUntil([this] { return game.CanTap("AddTenBubbles/Panel/Buy"); });
  game.Run(1);
  OpenWay(0, 3, 6);
  // The offer was opened before the way was, and has to close to buyers as soon as the bird heads
  // for the ceiling, not when it arrives.
  game.RunUntil([this] { return Bird().TargetNode.y == 0; });
  EXPECT_FALSE(game.CanTap("AddTenBubbles/Panel/Buy"));
  EXPECT_FALSE(GameSceneController::Instance()->rightSidePanelCG->interactable);
  game.Run(1);
  // Calling the button's handler directly goes round the locked panel, so the handler itself has
  // to refuse.
  game.Controller().addTenBubbles->OnClick();
  game.Run(1);
  EXPECT_FALSE(game.Find("AddTenBubbles"));
  EXPECT_NO_THROW(game.RunUntil([this] { return game.CanTap("WinMenu/Panel/Next"); }));
}

TEST_F(LeadTheBirdTest, TheNextPlayFindsTheFamilyAtHome) {
  const Ref<MotherBirdSpine> mother = GameSceneController::Instance()->motherBirdSpine;
  const Vector3 home = mother->gameObject->Position();
  // Noted before the win, which moves the egg into the nest; the reload has to bring it back here.
  const GameObject* place = Egg().gameObject->Parent();
  const Ref<AstarAgent> bird = &Bird();
  OpenWay(0, 3, 6);
  game.RunUntil([this] { return game.CanTap("WinMenu/Panel/Next"); }, 60);
  MapGameSceneTransitioner::Instance()->ReloadGame();
  // The old bird's reference empties when it is destroyed. Waiting for that as well keeps the
  // checks from looking at the finished play.
  game.RunUntil([&] { return !bird && game.Controller().gameStarted; });
  EXPECT_EQ(Scenes::FindAll<AstarAgent>().size(), 1u);
  EXPECT_EQ(mother->gameObject->Position(), home);
  EXPECT_EQ(mother->gameObject->LocalScale(), Vector3(1, 1, 1));
  EXPECT_EQ(mother->GetNest()->Parent(), mother->gameObject);
  EXPECT_EQ(Egg().gameObject->Parent(), place);
  EXPECT_EQ(Egg().GetCurrentAnimation(), "Full egg");
}

TEST_F(LeadTheBirdTest, ThePlayerMayLeaveWhileTheBirdIsOnItsWay) {
  LeaveWhen([this] { return Bird().IsMoving; });
}

TEST_F(LeadTheBirdTest, ThePlayerMayLeaveWhileTheBirdIsFetched) {
  // Later than the test above: the bird has arrived and the egg's part in the game is over, but
  // the closing scene is still running.
  LeaveWhen([this] { return Egg().isGameEnded; });
}
