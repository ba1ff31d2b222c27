/*
 * Checks the helpers around the map: the bars that withdraw under a finger, the pooled level
 * buttons with their boxes, the copy of the indicator that leads back to the player's place, and
 * the play button. Tests open a map at some level, move the camera or touch the screen, let time
 * run, and then read the camera height or the shown world. Changes of world need a wait for the
 * curtain before the new world can be read.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Button.h"
#include "map/boxes/MapAchievementBox.h"
#include "map/levels/BranchPairSetup.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "ui/texts/QivText.h"

namespace {

class MapAidsTest : public testing::Test {
 protected:
  // Hands the same height to both calls of the controller, so that its stored position and the
  // camera agree.
  static void ScrollTo(float height) {
    LevelSelectController::Instance()->UpdateCamPosition(height);
    LevelSelectController::Instance()->MoveCam(height);
  }
  static float Height() { return Camera::Main()->gameObject->Position().y; }
  static int ShownWorld() { return MapWorldManager::Instance()->CurrentWorld()->WorldId; }

  PlayedMap game;
};

TEST_F(MapAidsTest, TheBarsLeaveUnderARestingFingerAndComeBack) {
  game.OpenMap(12);
  game.Run(1);
  ASSERT_TRUE(game.CanTap("Guides/Play"));
  // The finger stays down until the release below. The bars still answer after 0.2 seconds and are
  // gone after a full second.
  Touches::Press({360, 900});
  game.Run(0.2);
  EXPECT_TRUE(game.CanTap("Guides/Play"));
  game.Run(0.8);
  EXPECT_FALSE(game.CanTap("Guides/Play"));
  Touches::Release();
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Guides/Play"));
}

TEST_F(MapAidsTest, APooledButtonTakesItsPlaceAndGetsItsBoxOnce) {
  game.OpenMap(12);
  const auto pool = BranchPairSetup::Instance();
  const auto boxes = [&] { return pool->gameObject->GetAllBelow<MapAchievementBox>().Count(); };
  // Asked for twice while no button for level 12 has been taken from the pool, so there is nothing
  // to put a box on yet.
  pool->SpawnAchievmentBox(12);
  pool->SpawnAchievmentBox(12);
  game.Run(1);
  EXPECT_EQ(boxes(), 0);

  const auto slot =
      GameObject::Create("Slot", MapWorldManager::Instance()->CurrentWorld()->content.Get())->Add<LevelButtonParent>();
  slot->flipMe = true;
  slot->SetLevel(12, true);
  game.Run(1);
  EXPECT_EQ(slot->child->MapName->Get(), "12");
  // Both requests were kept until the button appeared, and together they give one box, not two.
  EXPECT_EQ(boxes(), 1);
  EXPECT_NE(pool->GetLevelButton(12), slot->child);
  // The pool gives out the button for its level only while this flag is false; above, the same
  // lookup returned something else.
  slot->child->IsActive = false;
  EXPECT_EQ(pool->GetLevelButton(12), slot->child);
}

TEST_F(MapAidsTest, ACopyOfTheIndicatorLeadsBackToIt) {
  game.OpenMap(14);
  game.Run(1);
  const float before = Height();
  EXPECT_FALSE(game.Find("Guides/Indicator")->IsActive());
  // The last distance goes all the way down to the lower end of the world. After each one the tap
  // has to bring the camera back to where it started.
  for (const float away : {9.9f, 11.9f, before - MapFlow::MinCam}) {
    ScrollTo(before - away);
    game.Run(2);
    EXPECT_NEAR(before - Height(), away, 0.01f);
    game.Tap("Guides/Indicator");
    game.Run(2);
    EXPECT_NEAR(Height(), before, 0.01f) << away;
    EXPECT_FALSE(game.Find("Guides/Indicator")->IsActive());
  }
}

TEST_F(MapAidsTest, NoCopyLeadsToAPlaceThatThePlayerHasLeft) {
  game.OpenMap(20);
  // Raised directly, so the portal need not be in sight. The player's level, 20, is in the second
  // world, and the world shown afterwards must not offer a way back to it.
  game.Get<Button>("Portal/Back")->onClick.Raise();
  game.WaitForCurtain();
  ScrollTo(MapFlow::MinCam);
  game.Run(2);
  EXPECT_FALSE(game.Find("Guides/Indicator")->IsActive());
}

TEST_F(MapAidsTest, PlayLeadsToTheNewestLevelFromEveryWorld) {
  game.OpenMap(40);
  // Level 40 lies in world 3, as (40 - 1) / 15 + 1 is 3, so two portals lead down to world 1.
  for (int world = 2; world >= 1; world--) {
    ScrollTo(MapFlow::MinCam);
    game.Run(3);
    game.Tap("Portal/Back");
    game.WaitForCurtain();
    ASSERT_EQ(ShownWorld(), world);
  }
  // Play goes up one world with each tap, first to 2 and then to 3. Only there does a further tap
  // open the dialog of level 40.
  for (const int world : {2, 3}) {
    game.Run(1);
    game.Tap("Guides/Play");
    game.WaitForCurtain();
    EXPECT_EQ(ShownWorld(), world);
  }
  game.Run(1);
  game.Tap("Guides/Play");
  game.RunUntil([this] { return game.CanTap("Panel/Play"); });
  EXPECT_EQ(*MapFlow::QueuedLevel, 40);
}

}  // namespace
