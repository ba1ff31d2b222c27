#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/InGameOverlayTutorial.h"
#include "play/NewBallHelper.h"
#include "ui/texts/QivText.h"

namespace {

// A player enters a level and sees its beginning.
class LevelStartTest : public testing::Test {
 protected:
  void Enter(int number, int highest = 1) {
    game.RunUntil([] { return LevelPlayerPrefs::HasInstance(); });
    LevelPlayerPrefs::SetMaxUnlockedLevel(highest);
    PlayedLevel::Enter(game, number);
  }
  GameplayController& Level() { return *GameplayController::Instance(); }
  double CameraHeight() { return Camera::Main()->gameObject->Position().y; }
  bool IsShown(const std::string& path) {
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }
  void Touch(Vector2 place) { game.Tap(PlayedLevel::OnScreen(place)); }
  // Seconds until it is so.
  template <class F>
  double TimeUntil(F condition) {
    const double begun = Time::Game();
    game.RunUntil(condition);
    return Time::Game() - begun;
  }

  Driver game;
};

}  // namespace

TEST_F(LevelStartTest, ANewPlayerIsLedThroughTheFirstLevel) {
  Enter(1);
  EXPECT_FALSE(IsShown("Header/Panel"));
  const double banner = TimeUntil([&] { return IsShown("Words/Goal"); });
  EXPECT_GT(TimeUntil([&] { return !IsShown("Words/Goal"); }), 3.4);
  EXPECT_LT(banner, 5);
  game.RunUntil([&] { return Level().canPause; });
  EXPECT_TRUE(Level().IsGameTouchable());

  // The hand shows how to aim, and the aim follows it from side to side.
  const auto hand = game.Find("Aiming/Hand");
  EXPECT_EQ(game.Get<QivText>("Aiming/Hint/Text")->Get(), "Tap on the screen and let go to aim and shoot");
  float left = 0, right = 0;
  for (int i = 0; i < 480; i++) {
    game.Step();
    left = std::min(left, hand->Position().x);
    right = std::max(right, hand->Position().x);
  }
  EXPECT_NEAR(left, -1.7f, 0.02f);
  EXPECT_NEAR(right, 1.7f, 0.02f);
  EXPECT_TRUE(IsShown("Launcher/Arrow"));

  Touch({0.5f, 0.2f});
  EXPECT_EQ(Level()._flyingBubbles.Count(), 1);
  EXPECT_FALSE(IsShown("Aiming/Hand"));
  EXPECT_FALSE(IsShown("Aiming/Hint"));
}
