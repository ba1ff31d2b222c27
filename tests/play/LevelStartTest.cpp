/*
 * Follows a player from entering a level to the moment when shots are allowed: goal banner, look
 * at the board, hints, lessons and help for new bubbles. The tests mostly wait for states of the
 * controller, above all canPause, which turns true once the beginning is over, and less often for
 * fixed times. Which help appears depends on the level and on the highest level unlocked, so both
 * are set before entering. Tests that compare several players start a new game for each.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "Player.h"
#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "core/time/TimeScalor.h"
#include "economy/BoostManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "play/launcher/NewBallHelper.h"
#include "play/lessons/InGameOverlayTutorial.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

namespace {

// A player enters a level and sees its beginning.
class LevelStartTest : public testing::Test {
 protected:
  static void Enter(Driver& game, int number, int highest) {
    // The preferences come into being some time after the start, so they are awaited. The highest
    // level is then set before the entry, because the level's beginning reads it to choose a help.
    game.RunUntil([] { return LevelPlayerPrefs::HasInstance(); });
    LevelPlayerPrefs::SetMaxUnlockedLevel(highest);
    PlayedLevel::Enter(game, number);
  }
  void Enter(int number, int highest = 1) { Enter(game, number, highest); }
  // Asked for anew on every call and not kept as a member, since the fixture starts without a
  // level and so without a controller.
  GameplayController& Level() { return *GameplayController::Instance(); }
  double CameraHeight() { return Camera::Main()->gameObject->Position().y; }
  bool IsShown(const std::string& path) {
    // An object that doesn't exist counts as not shown, so a lesson can be asked about before it
    // is made or after it is gone.
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }
  // Takes a place in the world, as the board and the launcher use it, and turns it into a point on
  // the screen.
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
  EXPECT_FALSE(IsShown("Header/Safe/Panel"));
  const double banner = TimeUntil([&] { return IsShown("Words/Goal"); });
  // Measures how long the banner stays, from the moment it appeared. The time until it appeared
  // was taken above and is checked separately.
  EXPECT_GT(TimeUntil([&] { return !IsShown("Words/Goal"); }), 3.4);
  EXPECT_LT(banner, 5);
  game.RunUntil([&] { return Level().canPause; });
  EXPECT_TRUE(Level().IsGameTouchable());

  // The hand shows how to aim, and the aim follows it from side to side.
  const auto hand = game.Find("Aiming/Hand");
  EXPECT_EQ(game.Get<QivText>("HUD/Hint/Text")->Get(), "Tap on the screen and let go to aim and shoot");
  float left = 0, right = 0;
  // The hand is watched for 480 steps and only its furthest places are kept. Both begin at 0, so a
  // hand that swings to one side only would fail the other check.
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
  EXPECT_FALSE(IsShown("HUD/Hint"));
  EXPECT_EQ(game.Get<CanvasGroup>("HUD/Bar")->alpha, 1);  // the hint stood in front of the boosts
}

TEST_F(LevelStartTest, ATapOnTheFirstHintUsesNoBoostBehindIt) {
  Enter(1, 30);
  // A single bomb, so that a tap reaching the boost behind the hint would show in the count.
  BoostManager::Instance()->AddBoost(BoostType::Bomb, 1, false, ReasonLabel::Testing, false, 0);
  game.RunUntil([&] { return Level().canPause; });
  game.Tap("HUD/Hint");
  game.Run(1);
  EXPECT_FALSE(IsShown("HUD/Hint"));
  EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Bomb), 1);
}

TEST_F(LevelStartTest, ATouchSpeedsUpTheLookAtTheBoard) {
  struct Case {
    // The camera starts at this height and is touched after the given seconds. The last figure is
    // the time it then still needs to come down to 0.
    float height;
    double touchedAfter, rest;
  };
  Enter(6);
  // From height 10 a touch after 1.5 seconds leaves 1.6, together 3.1. A touch after 0.2 leaves
  // 2.12, together 2.32, so an early touch saves more.
  for (const Case& c : {Case{10, 1.5, 1.6}, Case{10, 0.2, 2.12}, Case{20, 0.1, 3}}) {
    Camera::Main()->gameObject->SetPosition({0, c.height, -10});
    // The seconds before the touch count from the lifting of the curtain, as the look at the board
    // can't be seen earlier.
    game.RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
    game.Run(c.touchedAfter);
    Touch({0, c.height});
    EXPECT_NEAR(TimeUntil([&] { return CameraHeight() == 0; }), c.rest, 0.06) << c.height;
    game.RunUntil([&] { return Level().canPause; });
    MapGameSceneTransitioner::Instance()->ReloadGame();
    // Waits until the old play's canPause is withdrawn and the new one is loaded. Otherwise the
    // next case would move the camera of a play that is about to end.
    game.RunUntil([&] { return !Level().canPause && Level().allLoadingDone; });
  }
}

TEST_F(LevelStartTest, ATouchUnderTheCurtainDoesNoHarm) {
  Enter(6);
  ASSERT_FALSE(QivLoading::Instance()->IsSnowFlakeHidden());
  Touches::Press({360, 640});
  game.Step();
  Touches::Release();
  // The touch ends the first phase even under the curtain. The loop then checks every step until
  // play begins, so that no shot can slip in between.
  EXPECT_TRUE(Level().startGamePhase1Ended);
  while (!Level().canPause) {
    ASSERT_FALSE(Level().IsGameTouchable());
    game.Step();
  }
  EXPECT_TRUE(Level().IsGameTouchable());
  EXPECT_EQ(CameraHeight(), 0);
}

TEST_F(LevelStartTest, TheHelpFitsLevelAndPlayer) {
  struct Case {
    int level, highest;
    const char* help;
  };
  // Cases without help are recognised by this very pointer and not by comparing text, so a new
  // case has to use the variable and not a literal of its own.
  const char* none = "";
  // The bomb's lesson in level 7 is only for those who have come no further: it appears with 7 as
  // the highest level and not with 9. The new bubble of level 12 is explained even to a player who
  // has reached 20.
  for (const Case& c : {Case{3, 3, none}, Case{7, 7, "Lesson/Tutorial-Powerup-Bomb"}, Case{7, 9, none},
                        Case{12, 12, "Help/New Bubble"}, Case{12, 20, "Help/New Bubble"}}) {
    Driver other;
    Enter(other, c.level, c.highest);
    // Ends either when play begins or when a help waits to be closed. The check below tells which
    // of the two it was.
    other.RunUntil([&] { return Level().canPause || Level().newBallHelper->callbackOnDestroy; });
    EXPECT_EQ(Level().canPause, c.help == none) << c.level;
    if (c.help == none) continue;
    const auto help = other.Find(c.help);
    EXPECT_TRUE(help && help->IsActiveInTree()) << c.level;
    other.Run(2);
    EXPECT_TRUE(Level().gamePaused) << c.level;
  }
}

TEST_F(LevelStartTest, ANewBubbleIsExplainedUntilThePlayerHasRead) {
  Enter(12);
  game.RunUntil([&] { return game.CanTap("New Bubble/Panel/Close"); });
  game.Run(1);
  EXPECT_EQ(game.Get<QivText>("New Bubble/Panel/Description")->Get(), "Twin Cleavers: Slash the entire row of fruits!");
  game.Tap("New Bubble/Panel/Close");
  game.Run(1);
  EXPECT_TRUE(Level().canPause);
  EXPECT_TRUE(Level().IsGameTouchable());
}

TEST_F(LevelStartTest, InArabicTooTheColonStandsBetweenNameAndExplanation) {
  Enter(12);
  // The language is changed before the help is ready, so that its texts are made in Arabic.
  TextStrings::Instance()->Initialize("AR");
  game.RunUntil([&] { return game.CanTap("New Bubble/Panel/Close"); });
  const std::string name = game.Get<QivText>("New Bubble/Panel/Name")->Get();
  EXPECT_TRUE(game.Get<QivText>("New Bubble/Panel/Description")->Get().starts_with(name + ": "));
}

TEST_F(LevelStartTest, TheFirstSwapLetsPlayBegin) {
  Enter(4);
  game.RunUntil([&] { return Level().newBallHelper->IsSwapTutorialShown; });
  game.Run(1);
  const int loaded = Level()._loadedBubble->ID, waiting = Level()._waitingBubble->ID;
  // With two equal bubbles a swap couldn't be seen, so the rest would prove nothing.
  ASSERT_NE(loaded, waiting);
  // A touch on the board must not end the lesson. Only the touch at the launcher does, and it
  // swaps without shooting.
  Touch({0, 1});
  EXPECT_TRUE(Level().gamePaused);
  Touch({0, -2.3f});
  EXPECT_EQ(Level()._loadedBubble->ID, waiting);
  EXPECT_EQ(Level()._waitingBubble->ID, loaded);
  EXPECT_TRUE(Level().IsGameTouchable());
  EXPECT_TRUE(Level()._flyingBubbles.empty());
}

TEST_F(LevelStartTest, WhoHasBoughtALevelUpNeedNotLearnToSwap) {
  for (const bool comesLate : {false, true}) {
    Driver other;
    other.RunUntil([] { return LevelUpMonitor::HasInstance(); });
    // The help is given either before the level is entered or in the middle of the swap lesson. In
    // both cases a boost has to be loaded and play allowed, so a lesson already on the screen must
    // give way.
    if (!comesLate) LevelUpMonitor::GiveHelp();
    Enter(other, 4, 4);
    if (comesLate) {
      other.RunUntil([&] { return Level().newBallHelper->IsSwapTutorialShown; });
      other.Run(1);
      LevelUpMonitor::GiveHelp();
    }
    other.RunUntil([&] { return Level().HasLoadedBoostBall(); });
    EXPECT_TRUE(Level().canPause);
  }
}

// The free pack, and from it the first bomb. A player who only looks on gets it, too, and nobody gets it twice.
TEST_F(LevelStartTest, ANewBoostIsGivenAndUsedAtOnce) {
  for (const bool waits : {false, true}) {
    Driver other;
    Enter(other, 7, 7);
    other.RunUntil([&] { return other.CanTap("Pointer/Boost"); });
    other.Run(0.5);
    other.Tap("Pointer/Boost");
    other.RunUntil([&] { return other.CanTap("Large/Duplicate"); });
    EXPECT_TRUE(Level().gamePaused);
    // In one pass the player takes the pack, in the other it opens by itself.
    if (!waits) other.Tap("Large/Duplicate");
    other.RunUntil([&] { return Level().HasLoadedBoostBall(BubbleIds::BOMB); });
    // Long enough for a gift that comes by itself to arrive after the tapped one. The count of
    // exactly 1 shows that it doesn't.
    other.Run(12);
    EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Bomb), 1);
    EXPECT_TRUE(Level().IsGameTouchable());
  }
}

TEST_F(LevelStartTest, ThePaintLessonCanBeClosedAfterAWhile) {
  Enter(3);
  game.RunUntil([&] { return Level().canPause; });
  EXPECT_FALSE(Level().newBallHelper->ShowSplashTutorial());
  // Whether there is a lesson depends on this number at the moment of the call. The board is still
  // that of level 3, where the same call was just refused.
  GlobalData::Level = 55;
  EXPECT_TRUE(Level().newBallHelper->ShowSplashTutorial());
  game.Run(2);
  // The card can't be closed after 2 seconds but can be after 3, so nobody dismisses it with a tap
  // meant for something else.
  EXPECT_FALSE(game.CanTap("Card/Close"));
  game.Run(1);
  Level().newBallHelper->ShowLevelHelp_Stage(1);
  game.Step(2);
  EXPECT_TRUE(IsShown("Card/Paint"));
  game.Tap("Card/Close");
  game.Run(1);
  // Find returns hidden objects too, so the lesson has to be removed and not merely hidden.
  EXPECT_FALSE(game.Find("Tutorial-Splash"));
}

TEST(LevelHelpTest, TheLessonOnWallsShowsABounceHoweverThePlayerAims) {
  for (const bool tapToShoot : {true, false}) {
    Driver game;
    game.RunUntil([] { return QivSetting::HasUserSetting(); });
    // The setting has to exist before it can be changed, and it is changed before the level is
    // entered, so that the lesson starts with this way of aiming.
    QivSetting::Instance()->userSetting->tapToShoot = tapToShoot;
    PlayedLevel::Enter(game, 5);
    game.RunUntil([] { return GameplayController::Instance()->canPause; });
    int bounces = 0;
    for (int i = 0; i < 12; i++) {
      game.Run(0.3);
      // Counts looks and not separate bounces: in 3.6 seconds the aim is looked at 12 times, and
      // at least four of them have to find it extended past the wall.
      if (GameplayController::Instance()->_shootArrow->IsExtenderDotsEnable()) bounces++;
    }
    EXPECT_GT(bounces, 3) << tapToShoot;
  }
}

TEST(LevelHelpTest, WhoClosesThePaintLessonEarlyCanShootAfterThePainting) {
  Player game;
  game.SkipTo(55);
  game.PlayUntil([&] { return game.CanTap("Tutorial-Splash/Card/Close"); }, 90);
  game.Tap("Tutorial-Splash/Card/Close");
  const auto level = GameplayController::Instance();
  // Both are required, as a level that can be paused might still refuse the shots.
  game.PlayUntil([&] { return level->canPause && level->IsGameTouchable(); }, 30);
}

TEST_F(LevelStartTest, AFingerLeftOnTheScreenDoesntKeepThePlayerFromLearningToSwap) {
  Enter(3);
  game.RunUntil([&] { return Level().canPause; });
  // The finger goes down in level 3 and stays there through the reload. It is lifted only when the
  // new play is being prepared, so its release belongs to a touch that began in the old one.
  Touches::Press(PlayedLevel::OnScreen({0.5f, 0.2f}));
  game.Step();
  GlobalData::Level = 4;
  MapGameSceneTransitioner::Instance()->ReloadGame();
  game.RunUntil([&] { return !Level().gameStarted; });
  Touches::Release();
  game.RunUntil([&] { return Level().newBallHelper->IsSwapTutorialShown; });
  game.Run(1);
  // The lesson has to react to this fresh touch on the loaded bubble, despite the stale one before
  // it.
  Touch(Vector2(Level().LoadedBubblePos()));
  EXPECT_TRUE(Level().canPause);
}

TEST_F(LevelStartTest, ADoubleTapHurriesOnlyTheEnd) {
  Enter(3);
  game.RunUntil([&] { return Level().canPause; });
  const auto tapTwice = [&](float apart, double seconds) {
    // Keeps the first tap of this try from pairing with the last tap of the one before.
    game.Run(0.5);
    Touches::Press({300, 900});
    game.Step();
    Touches::Release();
    game.Run(seconds);
    Touches::Press({300 + apart, 900});
    game.Step();
    Touches::Release();
    game.Step();
    // Reads the flag and clears it in one go, so that a success can't be mistaken for one in a
    // later try.
    return std::exchange(Level().SkipAnimations, false);
  };
  // Near and quick enough, but speeding up isn't allowed yet. Once it is, 30 apart is too far and
  // 0.25 seconds too slow, while 5 apart after 0.1 seconds counts.
  EXPECT_FALSE(tapTwice(5, 0.1));
  TimeScalor::Instance()->IstimeScalingEnable = true;
  EXPECT_FALSE(tapTwice(30, 0.1));
  EXPECT_FALSE(tapTwice(5, 0.25));
  EXPECT_TRUE(tapTwice(5, 0.1));
  EXPECT_EQ(Time::Scale(), 1.5f);
}

TEST_F(LevelStartTest, TheSecondAttackDropsItsBoardInFrontOfThePlayer) {
  Enter(90);
  game.RunUntil([&] { return Level().canPause; });
  // Set before the restart, which is to begin the second attack and not repeat the first.
  MapFlow::IsSecondWitchAttack = true;
  Level().RestartBabyWitchSecondAttack();
  game.RunUntil([&] { return Level().allLoadingDone; });
  const auto board = Level()._bubbleBoard;
  // Taken as soon as loading is done, while the board still hangs about 5 above the place where it
  // comes to rest.
  const float above = board->gameObject->Position().y;
  Touches::Press({360, 640});
  game.Step();
  Touches::Release();
  // Unlike the touch during an ordinary beginning, this one must not end the first phase, or the
  // drop would be cut short.
  EXPECT_FALSE(Level().startGamePhase1Ended);
  game.RunUntil([&] { return Level().gameStarted && Level().IsGameTouchable() && Level().HasLoadedBubble(); });
  const float rest = board->gameObject->Position().y;
  EXPECT_NEAR(above, rest + 5, 0.2f);
  game.Run(1);
  // Another second changes nothing, so the height measured above was the final one and not a point
  // on the way down.
  EXPECT_EQ(board->gameObject->Position().y, rest);
  EXPECT_FALSE(board->getBubbleList()->empty());
  for (const auto& bubble : *board->getBubbleList()) {
    // The place of a bubble follows from its column and row and is relative to the board. Added to
    // the board's position it has to match where the bubble really is, which shows that none was
    // left behind in the drop.
    const Vector3 place = Level().BubbleBoard()->GetBubbleLocalPosition(bubble->positionX, bubble->positionY);
    ASSERT_LT(Distance(bubble->gameObject->Position(), board->gameObject->Position() + place), 0.01f);
  }
}
