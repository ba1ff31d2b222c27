/*
 * Plays level 1 in a driven game and checks the rules of its controller: shots, points, combos,
 * goals, and what a restart or a way back to the map leaves behind. Each test gets a fresh fixture
 * and so a freshly entered level. The tests often set the controller's fields directly to reach a
 * state at once, and then let time pass with Run or Step wherever the result builds up over
 * several frames.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/GlobalData.h"
#include "engine/text/Text.h"
#include "map/MapGameSceneTransitioner.h"

namespace {

class LevelPlayTest : public testing::Test {
 protected:
  void Reload() {
    // The reload goes on over several frames after this call has returned, so the four seconds
    // belong to it.
    MapGameSceneTransitioner::Instance()->ReloadGame();
    game.Run(4);
  }

  PlayedLevel game{1};
  // Bound to the controller that belongs to game, so game has to stay declared above it: members
  // are initialised in the order of their declaration.
  GameplayController& level = game.Controller();
};

}  // namespace

TEST_F(LevelPlayTest, ExtraShotsAreAShareOfTheLevelsOwn) {
  for (const auto& [figure, shots] : {std::pair{40, 52}, {-20, 20}, {5, 35}, {0, 30}}) {
    // Set anew for each figure, so that the gain stands alone: 40 adds 22 shots, -20 takes 10
    // away, 5 adds 5 and 0 changes nothing. The gain is no plain percentage of the 30 set here,
    // since 40 percent of that would be 12.
    level.remainBubbleShoot = 30;
    level.AddExtraShots(figure);
    EXPECT_EQ(level.remainBubbleShoot, shots);
  }
}

TEST_F(LevelPlayTest, ARestartBeginsAnew) {
  const int shots = level.RealRemaingBubble(), bubbles = level.BubbleBoard()->_bubbleList.Count();
  // Four kinds of unfinished business are left for the restart: a shot on its way, a bubble marked
  // for removal, a counted goal and fresh points. Only three steps follow, so the reload comes
  // before all this has run its course.
  game.TapAt({1, 1});
  level.AddBubbleToKillList(level.BubbleBoard()->_bubbleList[0]);
  level.IncreaseSquirrel();
  level.GiveBubblePoint(500);
  game.Step(3);
  Reload();
  // The count of bubbles below includes the loaded and the waiting one, so the launcher has to be
  // filled first.
  game.WaitForShot();
  EXPECT_EQ(level.RealRemaingBubble(), shots + 4);  // the second try is easier
  EXPECT_EQ(level.currentScore, 0);
  EXPECT_EQ(level.currentSquirrel, 0);
  EXPECT_TRUE(level._flyingBubbles.empty());
  EXPECT_EQ(level.BubbleBoard()->_bubbleList.Count(), bubbles);
  EXPECT_EQ(Scenes::FindAll<BubbleBoard>().Count(), 1);
  // All that is to be seen is on the board or in the launcher.
  EXPECT_EQ(Scenes::FindAll<Bubble>().Count(), bubbles + 2);
  // One play is the fixture's entry, the other the reload.
  EXPECT_EQ(GameplayController::LevelPlayedTimes->Get(1), 2);
}

TEST_F(LevelPlayTest, LeavingTheLevelTakesAllOfItAway) {
  game.TapAt({1, 1});
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.Run(4);
  EXPECT_TRUE(MapGameSceneTransitioner::Instance()->IsMapModeOn());
  EXPECT_TRUE(Scenes::FindAll<Bubble>().empty());
  // The wider search makes sure that the board is gone and not just switched off.
  EXPECT_TRUE(Scenes::FindAll<BubbleBoard>(Search::InactiveToo).empty());
}

TEST_F(LevelPlayTest, ALevelThatIsInNoTableLeadsBackToTheMap) {
  GlobalData::LevelConfigDataMap->Remove(1);
  // Read and dropped ahead of the reload, so that the message looked for below is one the reload
  // has written.
  game.ReadLog();
  Reload();
  EXPECT_NE(game.ReadLog().find("1 current level data not found"), std::string::npos);
  EXPECT_TRUE(MapGameSceneTransitioner::Instance()->IsMapModeOn());
  EXPECT_FALSE(level.gameObject->IsActiveInTree());
}

TEST_F(LevelPlayTest, TheLastSixShotsAreCountedInRed) {
  const auto counter = game.Get<RichText>("Launcher/Shots/Count");
  const auto shownFor = [&](int shots) {
    // To show 6 the field has to be 4. The two steps give the counter time to take over the new
    // text and colour.
    level.remainBubbleShoot = shots - 2;  // two are in the launcher
    game.Step(2);
    EXPECT_EQ(counter->text, std::to_string(shots));
    return counter->color;
  };
  EXPECT_EQ(shownFor(7), Color::White());
  EXPECT_EQ(shownFor(6), (Color{1, 0, 0, 1}));
  EXPECT_EQ(shownFor(7), Color::White());
  // Three shots count as few, so the counter is red before the level is cleared. The same number
  // then has to turn white.
  shownFor(3);
  level.levelCleared = true;
  EXPECT_EQ(shownFor(3), Color::White());
}

TEST_F(LevelPlayTest, ADropCountsUpStepByStep) {
  const IntGrid& points = *GlobalData::PointReward;
  int expected = 0;
  // The argument 3 below is the last row paid, not the number of rows: rows 0 to 3 give four
  // amounts, each with 10 on top.
  for (int i = 0; i <= 3; i++) expected += points.At(i, 2) + 10;
  level.GiveDropReward(3);
  // After 0.35 seconds a part of the sum has arrived, after 0.55 seconds all of it.
  game.Run(0.35);
  EXPECT_GT(level.currentScore, 0);
  EXPECT_LT(level.currentScore, expected);
  game.Run(0.2);
  EXPECT_EQ(level.currentScore, expected);
}

TEST_F(LevelPlayTest, PointsStopAtTheEndOfTheTable) {
  const IntGrid& points = *GlobalData::PointReward;
  const auto pointsOf = [&](const auto& give) {
    // Cleared before each gift, so that the returned score is what this one gift has brought.
    level.currentScore = 0;
    give();
    return level.currentScore;
  };
  EXPECT_EQ(pointsOf([&] { level.AddScore(1, 1000); }), points.At(points.Rows() - 1, 1));
  // The two ways of giving treat a negative index differently: AddScore pays nothing, while
  // GiveWinBubbleReward falls back to row 0. Past the end, AddScore uses the last row and
  // GiveWinBubbleReward the one before it.
  EXPECT_EQ(pointsOf([&] { level.AddScore(1, -1); }), 0);
  EXPECT_EQ(pointsOf([&] { level.GiveWinBubbleReward(1000); }), points.At(points.Rows() - 2, 3) + 10);
  EXPECT_EQ(pointsOf([&] { level.GiveWinBubbleReward(-3); }), points.At(0, 3) + 10);
}

TEST_F(LevelPlayTest, TwentyFiveBurstingShotsInARowEarnABoost) {
  // The launcher is emptied while the count reaches 25, so the boost can't be loaded at that
  // moment. The claim has to outlast this and still hold at 26, which is no multiple of 25.
  const Ref<Bubble> loaded = std::exchange(level._loadedBubble, nullptr);
  level.SetComboCount(25, 3);
  EXPECT_TRUE(level.CanLoadBoostBubble());
  level._loadedBubble = loaded;
  level.SetComboCount(26, 3);
  EXPECT_TRUE(level.CanLoadBoostBubble());
  level.SetComboCount(50, 3);
  game.Run(3);
  EXPECT_TRUE(level.CanLoadBoostBubble());
  EXPECT_TRUE(level._loadedBubble->ID == 19 || level._loadedBubble->ID == 20);
}

TEST_F(LevelPlayTest, AStarIsReachedWithExactlyItsScore) {
  level.starTargets = {100, 200, 300};
  for (const auto& [score, stars] : {std::pair{99, 0}, {100, 1}, {299, 2}, {300, 3}}) {
    level.currentScore = score;
    EXPECT_EQ(level.GetStar(), stars);
  }
}

TEST_F(LevelPlayTest, TheLastGoalItemEndsTheShootingAtOnce) {
  ASSERT_EQ(level.requiredSquirrel, 2);
  level.IncreaseSquirrel();
  EXPECT_TRUE(level.IsGameTouchable());
  level.IncreaseSquirrel();
  // Nothing runs between the last goal item and this tap, so the shooting has to be closed by the
  // call itself and not by a later frame.
  game.TapAt({1, 1});
  EXPECT_TRUE(level._flyingBubbles.empty());
  EXPECT_EQ(level.FutureCurrentSquirrel(), 2);
}

TEST_F(LevelPlayTest, MinusBubblesTakeNoShotsThatAreNotThere) {
  level.remainBubbleShoot = 1;
  level.ReduceShootTrigger();
  // The second reduction finds 0 and stays there. Were it to go down to -1, the increase below
  // would end at 0 and not at 1. It still shows its change, which is why three are counted.
  level.ReduceShootTrigger();
  EXPECT_EQ(level.remainBubbleShoot, 0);
  level.IncreaseShootTrigger();
  EXPECT_EQ(level.remainBubbleShoot, 1);
  // Each change rises from the counter and is gone.
  EXPECT_EQ(game.Find("Shot Changes")->ChildCount(), 3);
  game.Run(1);
  EXPECT_EQ(game.Find("Shot Changes")->ChildCount(), 0);
}

TEST_F(LevelPlayTest, ABrokenShotDoesNotStopTheGame) {
  game.TapAt({1, 1});
  // Takes the place of the shot's own motion and throws when it is called. The game has to log the
  // error and get rid of the shot, or the launcher would never be ready again.
  level._flyingBubbles[0]->motionDelegate = [](Vector3, Ref<Bubble>) -> int { throw std::runtime_error("torn"); };
  game.ReadLog();
  game.Run(1);
  EXPECT_NE(game.ReadLog().find("torn"), std::string::npos);
  EXPECT_TRUE(game.CanShoot());
}
