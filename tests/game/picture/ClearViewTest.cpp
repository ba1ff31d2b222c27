#include <gtest/gtest.h>

#include "Player.h"
#include "config/UnlockUI.h"
#include "ui/panels/PlaneTweener.h"

namespace {

TEST(ClearViewTest, ThePreviewOfABossMakesWayForTheWheel) {
  Player game;
  game.SkipTo(44);
  game.LetGreet("wheel");
  game.SeeGreetings();
  game.Tap("Buttons/Play");
  game.RunUntil([&] { return game.CanTap("Next Unlock/Bubble"); });
  game.Tap("Next Unlock/Bubble");
  game.Run(1);
  EXPECT_FALSE(UnlockUI::Instance()->myTweener->IsRunning());
  EXPECT_TRUE(game.CanTap("Board/Spin")) << game.Situation();
}

}  // namespace
