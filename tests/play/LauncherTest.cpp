/*
 * Plays the launcher by touch and checks where shots go, when a finger may aim and when it must
 * not shoot. A press shows the arrow, moving turns it and releasing shoots, unless the finger has
 * left the area or the level isn't taking touches. UseDragToAim switches to the other way of
 * aiming, in which the arrow stays visible and turns with the finger. Shots are read from the
 * level's list of flying bubbles.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/ArrowController.h"
#include "config/GlobalData.h"
#include "engine/input/Touches.h"
#include "play/launcher/Angles.h"
#include "play/launcher/Canon.h"

namespace {

// The angle of the only shot in flight.
float AngleOfShot(const GameplayController& level) {
  EXPECT_EQ(level._flyingBubbles.Count(), 1);
  // A failed EXPECT doesn't end the test, so an empty list has to be handled before its first
  // element is read.
  return level._flyingBubbles.empty() ? 0 : AngleOf(level._flyingBubbles[0]->velocity);
}

}  // namespace

TEST(LauncherTest, TappedPlacesAreHitWithinTheLimits) {
  // The launcher stands near {0, -2.2}. A touch at {1, -1.2} lies as far to the right as above it
  // and gives 45 degrees. One at {2.1, -1.6} would give about 16 and is held at the lower limit of
  // 32, and on the left the limit is 142.
  struct Case {
    Vector2 touch;
    float angle;
  };
  // From below the aim goes the mirrored way.
  for (const Case& c :
       {Case{{0, 1}, 90}, Case{{1, -1.2f}, 45}, Case{{2.1f, -1.6f}, 32}, Case{{-2.1f, -1.2f}, 142},
        Case{{-1.9f, -3.1f}, 32}, Case{{-0.1f, -3.12f}, AngleOf({0.1f, 0.4f})}, Case{{1.2f, -2.5f}, 142}}) {
    PlayedLevel game(1);
    game.TapAt(c.touch);
    EXPECT_NEAR(AngleOfShot(game.Controller()), c.angle, 0.1f) << c.touch.x << " " << c.touch.y;
  }
}

TEST(LauncherTest, LeavingTheAreaCallsTheShotOff) {
  PlayedLevel game(1);
  game.Press({1, 1});
  EXPECT_TRUE(game.Find("Launcher/Arrow")->IsActive());
  game.MoveTo({1, -2.8f});
  EXPECT_FALSE(game.Find("Launcher/Arrow")->IsActive());
  game.Release();
  EXPECT_TRUE(game.Controller()._flyingBubbles.empty());
  game.Run(1);
  // The cannon has to turn back upright too, not just hide its arrow.
  EXPECT_EQ(game.Get<Canon>("Launcher/Canon")->gameObject->LocalEuler(), Vector3());
}

TEST(LauncherTest, AFingerThatComesEarlyAimsAsSoonAsItMay) {
  for (const bool boardMoves : {false, true}) {
    PlayedLevel game(1);
    GameplayController& level = game.Controller();
    // This shot leaves the launcher busy, so the press that follows comes before the next fruit
    // can be aimed. In the second round the board's touch lock keeps the arrow away until it is
    // lifted.
    game.TapAt({0.4f, 1});
    if (boardMoves) level.SetIsGameTouchActive(false);
    game.Press({1, 1});
    game.Run(0.6);
    EXPECT_EQ(game.Find("Launcher/Arrow")->IsActive(), !boardMoves);
    level.SetIsGameTouchActive(true);
    game.Step(2);
    EXPECT_TRUE(game.Find("Launcher/Arrow")->IsActive());
    game.Release();
    EXPECT_NEAR(AngleOfShot(level), AngleOf({1, 3.2f}), 0.1f);
  }
}

TEST(LauncherTest, AnEarlyFingerThatTurnsTheAimDoesntShoot) {
  PlayedLevel game(1);
  game.UseDragToAim();
  game.Controller().SetIsGameTouchActive(false);
  game.Press({0, 1});
  game.Run(0.3);
  game.Controller().SetIsGameTouchActive(true);
  game.Step(2);
  game.MoveTo({1, 1});
  game.Release();
  // The arrow begins at 90 and must have followed the finger to the right. That movement makes it
  // a drag, so letting go doesn't count as a tap.
  EXPECT_LT(game.Find("Launcher/Arrow")->LocalEuler().z, 80);
  EXPECT_TRUE(game.Controller()._flyingBubbles.empty());
}

TEST(LauncherTest, AFingerThatLeavesUnseenLeavesNoAimBehind) {
  const std::pair<const char*, void (*)(PlayedLevel&)> cases[] = {
      {"while the game is paused",
       [](PlayedLevel& game) {
         game.PressBack();
         game.Run(1);
         game.Release();
         game.PressBack();
       }},
      {"while touches rest",
       [](PlayedLevel& game) {
         game.Controller().SetIsGameTouchActive(false);
         game.Release();
         game.Step(2);
         game.Controller().SetIsGameTouchActive(true);
       }},
      {"with a phone call", [](PlayedLevel&) { Touches::Cancel(); }},
  };
  for (const auto& [name, leave] : cases) {
    PlayedLevel game(4);
    GameplayController& level = game.Controller();
    game.Press({0.5f, 1});
    leave(game);
    game.Run(1);
    EXPECT_FALSE(game.Find("Launcher/Arrow")->IsActive()) << name;
    EXPECT_TRUE(game.CanTap("Boosts/Panel/HUD/Settings")) << name;
    // A tap on the launcher swaps the fruits only when no old aim is left. Otherwise it could end
    // that aim with a shot, so both the swap and the empty list of shots are checked.
    const auto waiting = level._waitingBubble;
    game.TapAt({-1.2f, -2.5f});
    EXPECT_EQ(level._loadedBubble, waiting) << name;
    EXPECT_TRUE(level._flyingBubbles.empty()) << name;
  }
}

TEST(LauncherTest, TwoShotsAreNeverTooClose) {
  PlayedLevel game(1);
  const int shots = game.Controller().RealRemaingBubble();
  game.TapAt({0.4f, 1});
  game.Run(0.2);
  game.TapAt({0.4f, 1});
  // The second tap comes 0.2 seconds after the first and must not use up a shot.
  EXPECT_EQ(game.Controller().RealRemaingBubble(), shots - 1);
}

TEST(LauncherTest, DraggingTurnsTheAimAndAQuickTapShootsAlongIt) {
  PlayedLevel game(1);
  game.UseDragToAim();
  const auto arrow = game.Find("Launcher/Arrow");
  EXPECT_TRUE(arrow->IsActive());
  EXPECT_NEAR(arrow->LocalEuler().z, 90, 0.01f);

  // The aim turns by what the finger goes round the launcher, near or far.
  const Vector2 launcher(game.Controller().LoadedBubblePos());
  game.Press(launcher + DirectionOf(80) * 2);
  game.Run(0.1);
  game.MoveTo(launcher + DirectionOf(110) * 3);
  // The finger goes from 80 to 110 degrees, so the arrow turns by 30 from 90 to 120. Its distance
  // grows from 2 to 3 and doesn't matter.
  EXPECT_NEAR(arrow->LocalEuler().z, 120, 0.1f);
  game.Run(0.15);
  game.Release();
  EXPECT_TRUE(game.Controller()._flyingBubbles.empty());

  const Vector2 place = launcher + DirectionOf(60) * 2;
  game.Press(place);
  game.MoveTo(place + Vector2(0.1f, 0));  // taps slip
  game.Release();
  // The tap lies at 60 degrees, but the shot follows the arrow at 120. Slipping by 0.1 neither
  // turns the aim nor spoils the tap.
  EXPECT_NEAR(AngleOfShot(game.Controller()), 120, 0.1f);
}

TEST(LauncherTest, ShotsBounceOffBothWalls) {
  PlayedLevel game(1);
  game.Controller().ShootBubble(32, {});
  const Ref<Bubble> shot = game.Controller()._flyingBubbles[0];
  shot->velocity.y = 0.01f;  // long below the board
  int turns = 0;
  for (float before = shot->velocity.x; turns < 3; before = shot->velocity.x) {
    game.Step();
    ASSERT_LE(std::abs(shot->gameObject->Position().x), GameplayController::RightWall - 0.2124f);
    // The product is negative just when the sideways speed has changed its sign, which means a
    // bounce. Three of them cover both walls.
    if (before * shot->velocity.x < 0) turns++;
  }
}

TEST(LauncherTest, TheFirstLevelsGiveTheirOwnColors) {
  struct Case {
    int level;
    List<int> colors;
  };
  for (const Case& c : {Case{1, {5, 1, 2}}, Case{4, {5, 1, 5, 6}}}) {
    PlayedLevel game(c.level);
    GameplayController& level = game.Controller();
    List<int> colors{level._loadedBubble->ID, level._waitingBubble->ID};
    for (int shot = 0; shot < 2; shot++) {
      level._loadedBubble->DestroyBubble();
      // With the launcher empty the level moves the waiting fruit up and draws a new one, whose
      // color is noted next.
      level._loadedBubble = nullptr;
      game.WaitForShot();
      colors.push_back(level._waitingBubble->ID);
    }
    if (c.level == 1) colors.RemoveAt(0);  // the board's choice
    EXPECT_EQ(colors, c.colors);
  }
}

TEST(LauncherTest, ATapOnTheLauncherSwapsItsFruit) {
  PlayedLevel game(4);
  GameplayController& level = game.Controller();
  const auto loaded = level._loadedBubble, waiting = level._waitingBubble;
  game.TapAt({-1.2f, -2.5f});
  game.Run(0.5);
  EXPECT_EQ(level._loadedBubble, waiting);
  EXPECT_EQ(level._waitingBubble, loaded);
  EXPECT_EQ(waiting->gameObject->Position(), level.LoadedBubblePos());
  EXPECT_FLOAT_EQ(waiting->gameObject->LocalScale().x, Bubble::DEFAULT_SCALE);
  EXPECT_FLOAT_EQ(loaded->gameObject->LocalScale().x, Bubble::WAITING_SCALE);
}

TEST(LauncherTest, BothWallsAreInViewOnEveryScreen) {
  for (const int height : {960, 1280, 1680}) {
    PlayedLevel game(1, 7, {.width = 720, .height = height});
    EXPECT_GE(game.OnScreen({GameplayController::LeftWall, 0}).x, 0) << height;
    EXPECT_LE(game.OnScreen({GameplayController::RightWall, 0}).x, 720) << height;
  }
}
