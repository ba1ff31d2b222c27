/*
 * Plays the bee level and follows the chariot that is uncovered bee by bee, then driven away.
 * FreeBees puts goal bubbles on the board's process list, and the tests let the game run until the
 * controller's counters, the bee label and the driver's animations have caught up. The fixture
 * enters a new level for each test, and its accessors ask for the active chariot each time,
 * because a reload replaces it.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/creatures/Chariot.h"
#include "characters/creatures/ChariotController.h"
#include "engine/animation/SkeletonView.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/GameSceneController.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "ui/texts/QivText.h"

namespace {

constexpr int honeycomb = 10;  // with five bees

class ChariotTest : public testing::Test {
 protected:
  ChariotController& Ride() { return *ChariotController::Instance(); }
  Chariot& Cart() { return *Ride().activeChariot; }

  void FreeBees(int count) {
    BubbleBoard& board = *game.Controller().BubbleBoard();
    for (const auto& bubble : board._bubbleList) {
      // The count goes down for goal bubbles alone, as the left side is tested first. Asking for
      // more than are left frees what there is.
      if (bubble->special == BubbleSpecialIds::GOAL_ITEM && count-- > 0) board._nextProcessList.push_back(bubble);
    }
    board.needUpdateBoard = true;
  }

  PlayedLevel game{honeycomb};
};

}  // namespace

TEST_F(ChariotTest, EachBeeUncoversAPartUntilTheChariotIsComplete) {
  EXPECT_EQ(Cart().positions.Count(), Chariot::partCount);
  EXPECT_EQ(Ride().partsToReveal, 5);
  FreeBees(2);
  game.Run(4);
  EXPECT_EQ(Ride().revealCount, 2);
  // Five bees less the two freed.
  EXPECT_EQ(GameSceneController::Instance()->topBgShow->beeCount->Get(), "3");
  EXPECT_EQ(GameplayAnimReporter::Instance()->birdLanded, 2);
  EXPECT_FALSE(Ride().completeEffect->IsActive());

  FreeBees(3);
  game.RunUntil([this] { return Ride().revealCount == 5; });
  EXPECT_TRUE(Ride().completeEffect->IsActive());
  EXPECT_EQ(Cart().charioteer->Current(), "Sit_Win");
  // Noted while the finished chariot still stands, to show later that it has driven at least 1 to
  // the right.
  const float parked = Cart().gameObject->Position().x;
  game.RunUntil([this] { return game.CanTap("WinMenu/Panel/Next"); });
  EXPECT_GT(Cart().gameObject->Position().x, parked + 1);
}

TEST_F(ChariotTest, EachPlayHasAChariotOfItsOwn) {
  FreeBees(1);
  game.Run(4);
  const Ref<Chariot> first = &Cart();
  MapGameSceneTransitioner::Instance()->ReloadGame();
  game.RunUntil([&] { return Ride().activeChariot && Ride().activeChariot != first; });
  // The reference empties itself once the old chariot is destroyed, so this proves it is gone and
  // not just replaced.
  EXPECT_FALSE(first);
  EXPECT_EQ(Ride().revealCount, 0);
  EXPECT_EQ(Ride().currentRevealed, 0);
}

TEST_F(ChariotTest, TheDriverMournsALostLevelAndHopesAgain) {
  GameplayController& level = game.Controller();
  level.remainBubbleShoot = 0;
  // Setting the shots to 0 doesn't end the level by itself here; play goes on, shooting where
  // possible, until the loss is declared.
  while (!level.gameEnded) {
    if (game.CanShoot()) game.TapAt({2.1f, -1});
    game.Run(0.5);
  }
  EXPECT_EQ(Cart().charioteer->Current(), "Sit_Lose");
  game.Run(1);
  level.AddMoreBall(5, false);
  level.GameContinued(0, true, true, false);
  // Short enough to catch the hopeful animation, which has given way to idling 2 later.
  game.Run(0.6);
  EXPECT_EQ(Cart().charioteer->Current(), "Sit_Continue");
  game.Run(2);
  EXPECT_EQ(Cart().charioteer->Current(), "Sit_Idle");
}
