/*
 * Checks that a level whose shots are used up does not end too early while something can still
 * save it: shots on their way, a late bubble, a meteor or an open shop. The fixture shoots the
 * last two bubbles, and the tests then interfere before the offer to continue appears.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "economy/boosts/AddBubbles.h"
#include "economy/boosts/AddTenBubblesPopUp.h"
#include "engine/world/Scenes.h"
#include "popups/PopupCanvas.h"

namespace {

// The last shot is in the air, and will miss.
class LastShotTest : public testing::Test {
 protected:
  LastShotTest() {
    // With none in store, the two bubbles already in the launcher are the last, hence two shots.
    level.remainBubbleShoot = 0;
    for (int shot = 0; shot < 2; shot++) {
      game.WaitForShot();
      game.TapAt({2.1f, 0.5f});
    }
  }
  bool IsOffered() { return game.CanTap("ContinueUI[Off]/Panel/Buy"); }

  PlayedLevel game{1};
  GameplayController& level = game.Controller();
};

TEST_F(LastShotTest, ShotsThatAreStillFlyingInKeepTheLevelGoing) {
  game.RunUntil([&] { return !level.HasAnyChance(); });
  game.Run(1.5);
  // The level waits a while after its last chance is gone, and the new shots must arrive within
  // that time.
  ASSERT_FALSE(level.gameEnded);
  level.AddMoreBall(3, true);
  game.Run(5);
  EXPECT_FALSE(IsOffered());
  EXPECT_EQ(level.RealRemaingBubble(), 3);
  EXPECT_TRUE(game.CanShoot());
}

TEST_F(LastShotTest, ABubbleThatBurstsLateStillBringsItsShot) {
  const Ref<Bubble> eaten = level.BubbleBoard()->_bubbleList.front();
  // Off the board's list but not yet burst, the bubble brings its extra shot only later.
  level.BubbleBoard()->_bubbleList.Remove(eaten);
  eaten->special = BubbleSpecialIds::PLUS_SHOT;
  eaten->SetSnake(14, 0);
  level.AddBubbleToKillList(eaten);
  game.Run(8);
  EXPECT_FALSE(IsOffered());
  EXPECT_TRUE(game.CanShoot());
}

TEST_F(LastShotTest, AMeteorMayStillWin) {
  level.MeteorRunning = true;
  game.Run(6);
  EXPECT_FALSE(level.gameEnded);
  // The goal is reached before the meteor stops, so that the level finds a win when it looks
  // again.
  PlayedLevel::ReachGoal();
  level.MeteorRunning = false;
  game.RunUntil([&] {
    // Asked at each look, so that an offer that shows only briefly is caught too.
    EXPECT_FALSE(IsOffered());
    return game.CanTap("WinMenu/Panel/Next");
  });
}

TEST_F(LastShotTest, WhoPaysToGoOnIsNotHurried) {
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "Continue");
  game.Run(9);
  EXPECT_FALSE(level.gameEnded);
  game.Tap("ShopUI/Center/Close");
  game.RunUntil([&] { return IsOffered(); });
}

TEST_F(LastShotTest, TheOfferOfTenShotsClosesWithTheLevel) {
  level.addTenBubbles->FireClick();
  // Lets the click open its popup before it is looked for.
  game.Step();
  ASSERT_TRUE(Scenes::FindFirst<AddTenBubblesPopUp>());
  game.RunUntil([&] { return IsOffered(); });
  EXPECT_FALSE(Scenes::FindFirst<AddTenBubblesPopUp>());
}

}  // namespace
