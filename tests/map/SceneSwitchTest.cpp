/*
 * Checks the curtain that covers a change of scene, from the request to its opening, and that
 * leaving the game in mid-tap logs no errors. The fixture waits until the title stands without its
 * loader, because a change of scene starts from there.
 */
#include <gtest/gtest.h>

#include "Player.h"
#include "core/Constants.h"
#include "engine/base/Log.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"

namespace {

using Levels = Constants::Levels;

class SceneSwitchTest : public testing::Test {
 protected:
  void SetUp() override {
    game.RunUntil([] { return Levels::IsMenu() && !Scenes::FindObject("Loader"); });
  }
  static bool IsHidden() { return QivLoading::Instance()->IsSnowFlakeHidden(); }

  Driver game;
};

TEST_F(SceneSwitchTest, TheCurtainClosesLoadsAndOpensWhenAllIsReady) {
  List<int> asked;
  int ready = 0;
  QivLoading::onSceneChangeRequested->Add([&](int index) { asked.push_back(index); });
  QivLoading::OnSceneLoadingDoneForMapGame->Add([&] { ready++; });
  MapFlow::AutoScrollFinished = false;
  // Time is stopped on purpose: the request must set it running again, or the curtain could not
  // move.
  Time::SetScale(0);
  QivLoading::Instance()->LoadScene(Levels::MENU);
  EXPECT_EQ(Time::Scale(), 1);
  game.Run(0.5);
  QivLoading::Instance()->LoadScene(Levels::MAP);  // comes too late
  EXPECT_TRUE(asked.empty());
  game.Run(3);
  EXPECT_EQ(asked, List<int>{Levels::MENU});
  EXPECT_EQ(ready, 1);
  // The scene is loaded and reported ready, yet the curtain stays until the flag for the finished
  // scroll is set.
  EXPECT_FALSE(IsHidden());
  MapFlow::AutoScrollFinished = true;
  game.RunUntil(&SceneSwitchTest::IsHidden, 0.6);
  EXPECT_TRUE(Levels::IsMenu());
}

TEST_F(SceneSwitchTest, NothingUnderTheClosedCurtainIsTouched) {
  QivLoading::Instance()->LoadScene(Levels::MENU);
  game.Run(0.7);
  EXPECT_TRUE(game.CanTap("Window/Blocker"));
}

TEST(ClosedWindowTest, ALifeOnItsWayStartsNoLevelWhenTheGameEnds) {
  Player game;
  // Plays on until a tap lands in the play dialog, then takes six steps, so that the game quits
  // while that tap is still being carried out.
  game.SkipTo(20);
  while (!game.tapped || game.tapped->Path().find("Play Dialog") == std::string::npos) game.GoOn();
  game.Step(6);
  std::string errors;
  Log::Written().Add([&](const Log::Line& line) {
    if (line.kind == LogKind::Error || line.kind == LogKind::Exception) errors += line.text + "\n";
  });
  game.Quit();
  EXPECT_EQ(errors, "");
}

}  // namespace
