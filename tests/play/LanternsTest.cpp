/*
 * Checks the lanterns on the boost bar, which fill as fruits pop and then give a free boost. The
 * tests choose the active lantern with SetPowerIndex, feed it through Pop and let time run, since
 * the filling arrives with sparks that need time to land. How many pops a lantern takes follows
 * from GetFillRate.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/MapData.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "play/hud/LanternHandler.h"
#include "play/hud/PowerUIUpdater.h"

namespace {

Driver::Setup Unlocked(int level) {
  Driver::Setup setup;
  // The level is captured by value, because the setup is used after this function has returned.
  setup.prepare = [level] { LevelPlayerPrefs::SetMaxUnlockedLevel(level); };
  return setup;
}

LanternHandler& Lanterns() { return *LanternHandler::Instance(); }
PowerUIUpdater& Lantern(const Driver& game, const std::string& boost) {
  return *game.Get<PowerUIUpdater>("Bar/" + boost + "/Lantern");
}

// Plain fruits, from the lowest row up, so that nothing drops.
void Pop(PlayedLevel& game, int count) {
  // Works on a copy of the list, so the loop doesn't depend on what the calls do to the board.
  const List<Ref<Bubble>> bubbles = *game.Controller().BubbleBoard()->getBubbleList();
  for (auto bubble = bubbles.rbegin(); bubble != bubbles.rend() && count > 0; ++bubble) {
    if ((*bubble)->ID > 6 || (*bubble)->special != 0) continue;
    Lanterns().UpdatePower(0, *bubble);
    count--;
  }
}

}  // namespace

TEST(LanternsTest, LaterAndFullerLevelsAskForMorePops) {
  PlayedLevel game(8, 7, Unlocked(8));
  const struct {
    int level, bubbles, rate;
  } cases[] = {{150, 100, 20},  {499, 100, 25}, {999, 100, 33}, {1999, 100, 45},
               {2000, 100, 65}, {300, 10, 2},   {300, 14, 4}};
  for (const auto& [level, bubbles, rate] : cases) {
    GlobalData::Level = level;
    // The fill rate looks at the size of the level's bubble data, so resizing it stands in for
    // loading another level. At level 300, 10 bubbles give a rate of 2 and 14 give 4, while levels
    // 1999 and 2000 lie on two sides of a step from 45 to 65.
    game.Controller()._bubbleBoard->getMapData()->BubbleData.resize(static_cast<size_t>(bubbles));
    EXPECT_EQ(Lanterns().GetFillRate(), rate) << level << " with " << bubbles;
  }

  GlobalData::Level = 1500;
  LevelPlayerPrefs::SetMaxUnlockedLevel(1500);
  LevelUpMonitor::Instance()->levelToPlayCountMap.Set(1500, 7);
  game.Controller()._bubbleBoard->getMapData()->BubbleData.resize(100);
  EXPECT_EQ(Lanterns().GetFillRate(), 15);  // the newest level, tried often
}

TEST(LanternsTest, OneIsFullAfterItsSparksHaveLandedAndGivesAFreeBoost) {
  PlayedLevel game(8, 7, Unlocked(8));
  PowerUIUpdater& bomb = Lantern(game, "Bomb");
  EXPECT_FALSE(Lantern(game, "Snake").gameObject->IsActive());  // is locked
  Lanterns().SetPowerIndex();
  ASSERT_EQ(Lanterns().CurrentActivePower(), Ref<PowerUIUpdater>(&bomb));

  int steps = 0;
  for (; !bomb.isPowerupEarned && steps < 200; steps++) {
    Pop(game, 1);
    game.Run(1.2);
  }
  const int rate = Lanterns().GetFillRate();
  // Each pop adds half of 1 / rate, so a lantern takes twice the rate: at a rate of 20 that is 40
  // pops. Up to three more may happen before the last spark has landed.
  EXPECT_GE(steps, 2 * rate);
  EXPECT_LE(steps, 2 * rate + 3);  // until the last one has lit it

  const int owned = BoostManager::Instance()->GetBoostCount(BoostType::Bomb);
  game.Tap("Bar/Bomb");
  game.Run(2);
  EXPECT_TRUE(game.Controller().HasLoadedBoostBall(BubbleIds::BOMB));
  // The Bomb came from the lantern, so the stock stays the same and the lantern is no longer full.
  EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Bomb), owned);
  EXPECT_FALSE(bomb.isPowerupEarned);
  EXPECT_TRUE(game.CanShoot());
}

TEST(LanternsTest, MorePopsAtOnceThanThereAreSparksAreLost) {
  PlayedLevel game(8, 7, Unlocked(8));
  Lanterns().SetPowerIndex();
  Pop(game, 30);
  game.Run(1.1);
  const float step = 1.0f / static_cast<float>(Lanterns().GetFillRate()) / 2;
  EXPECT_NEAR(Lantern(game, "Bomb")._finalValue, LanternHandler::MAX_PFX * step, 0.001f);
}

TEST(LanternsTest, ARetryBeginsWithEmptyLanternsThatFillAgain) {
  PlayedLevel game(8, 7, Unlocked(8));
  PowerUIUpdater& bomb = Lantern(game, "Bomb");
  Lanterns().SetPowerIndex();
  Lanterns().FillPower();
  game.Run(3);
  EXPECT_TRUE(bomb.isPowerupEarned);
  // The only unlocked lantern is full, so choosing again finds none to fill.
  Lanterns().SetPowerIndex();
  EXPECT_FALSE(Lanterns().CurrentActivePower());  // there is no other boost yet

  Pop(game, 3);  // some are still in the air
  game.Controller().CleanUp();
  game.Controller().Initialize();
  EXPECT_FALSE(bomb.isPowerupEarned);
  game.Run(2);
  // Sparks that set out before the retry must not land in the emptied lantern.
  EXPECT_EQ(bomb._finalValue, 0);
  Lanterns().SetPowerIndex();
  Pop(game, 1);
  game.Run(2);
  EXPECT_GT(bomb.FillAmount(), 0);
}

TEST(LanternsTest, TheLessonComesWithTheFirstPopOfItsLevelAndGoesByItself) {
  PlayedLevel game(8, 7, Unlocked(8));
  Lanterns().SetPowerIndex();
  Pop(game, 1);
  const auto lesson = game.Find("Lessons/Front/Lanterns");
  EXPECT_TRUE(lesson->IsActive());
  EXPECT_TRUE(game.CanShoot());
  game.Run(7);
  EXPECT_FALSE(lesson->IsActive());
  Pop(game, 1);
  EXPECT_FALSE(lesson->IsActive());
}

// A new player has no boost yet.
TEST(LanternsTest, NothingShowsBeforeTheFirstBoost) {
  PlayedLevel game(5);
  Lanterns().SetPowerIndex();
  EXPECT_FALSE(Lanterns().CurrentActivePower());
  for (const auto& lantern : Lanterns().powerUIUpdaters) EXPECT_FALSE(lantern->gameObject->IsActive());
}
