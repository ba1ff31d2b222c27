/*
 * Checks the help that is offered to players who are stuck on a level: when it comes, what it
 * costs and how long it lasts. Plays are counted per level, and the count decides on extra shots
 * and on the offer. The price climbs with purchases and falls when offers are turned down. Help
 * that was given or bought is kept outside the level, so it survives a killed game until a level
 * is won with it. The later tests play real levels and use kills and restarts to see what was
 * stored by then.
 */
#include "economy/levelup/LevelUpMonitor.h"

#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "analytics/LocalAnalytics.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "economy/ItemManager.h"
#include "economy/levelup/LevelUpPriceManager.h"
#include "engine/storage/Preferences.h"
#include "map/MapFlow.h"
#include "monetization/store/BillingManager.h"
#include "play/gameplay/QivSkillProfiler.h"

namespace {

using Ids = BillingManager::Ids;

// Each list has pairs of plays and shots around the points where the number changes. The first
// pair lies one play before the ladder starts and gives 0; in the first ladder 24 plays still give
// 56 and 25 give 60.
TEST(LevelUpTest, EachTryBringsMoreShots) {
  const struct {
    int (*shots)(int plays);
    List<std::pair<int, int>> at;
  } ladders[] = {
      {&LevelUpMonitor::GetBonusAward4At2, {{1, 0}, {2, 4}, {5, 8}, {8, 12}, {19, 52}, {24, 56}, {25, 60}}},
      {&LevelUpMonitor::GetBonusAward4at3, {{2, 0}, {3, 4}, {4, 4}, {7, 12}, {20, 56}}},
      {&LevelUpMonitor::GetBonusAward5at4, {{3, 0}, {4, 5}, {12, 10}, {39, 45}, {49, 50}, {50, 55}}},
      {&LevelUpMonitor::GetBonusAward5at5, {{4, 0}, {5, 5}, {9, 5}, {14, 15}, {40, 50}}},
  };
  for (const auto& ladder : ladders) {
    for (const auto& [plays, shots] : ladder.at) EXPECT_EQ(ladder.shots(plays), shots) << plays;
  }
}

TEST(LevelUpTest, HelpComesSoonerInLaterLevels) {
  Driver game;
  game.RunUntil([] { return LevelUpMonitor::HasInstance() && QivSkillProfiler::HasInstance(); });
  const auto monitor = LevelUpMonitor::Instance();
  const struct {
    // The rows stand on both sides of the limits: level 30 waits for the third play, 31 for the
    // second and 101 for none but the first.
    int level, playsBeforeOffer, shotsAtThirdPlay;
  } cases[] = {{30, 3, 4}, {31, 2, 4}, {100, 2, 4}, {101, 1, 4}, {1500, 1, 4}, {2500, 1, 0}, {4000, 1, 0}};
  LevelPlayerPrefs::SetMaxUnlockedLevel(12);
  for (const auto& [level, plays, shots] : cases) {
    for (int play = 1; play <= 3; play++) {
      // Plays are counted by level, and no level occurs twice in the table, so each row starts
      // from nothing. After the loop the level has had three plays, which is what the shots are
      // checked for.
      monitor->LevelStarted(level);
      EXPECT_EQ(monitor->CheckLevelUpPopup(level), play >= plays) << level << " at play " << play;
    }
    EXPECT_EQ(monitor->GetExtraBalls(level), shots) << level;
  }
  // Below 12 unlocked levels there is no offer at all, even for a level that had one a moment ago.
  LevelPlayerPrefs::SetMaxUnlockedLevel(11);
  EXPECT_FALSE(monitor->CheckLevelUpPopup(101));
}

TEST(LevelUpTest, ThePriceFollowsWhatThePlayerPays) {
  Driver game;
  const auto prices = LevelUpPriceManager::Instance();
  // Asking for the price counts as one offer that wasn't bought, so the loop both asks and turns
  // down. The answer to the last offer is returned.
  const auto turnDown = [&](int offers) {
    std::string last;
    for (int i = 0; i < offers; i++) last = prices->GetLevelUpSku();
    return last;
  };
  EXPECT_EQ(turnDown(10), Ids::LEVELUP_1);
  EXPECT_EQ(prices->data.shownWithoutPurchaseCount, 0);
  prices->LevelUpPurchased();
  // Nine refusals leave the price where the purchase has put it, and the tenth brings it down a
  // step. The answer to that tenth call is already the lower price.
  EXPECT_EQ(turnDown(9), Ids::LEVELUP_2);
  EXPECT_EQ(turnDown(1), Ids::LEVELUP_1);
  for (int i = 0; i < 1 + 2 + 5 + 5; i++) prices->LevelUpPurchased();
  EXPECT_EQ(prices->data.priceIndex, 3);
  // The game is killed next and gets no chance to tidy up, so a frame is run first for the prices
  // to be stored.
  game.Step();

  game.KillAndRestart();
  const auto stored = LevelUpPriceManager::Instance();
  EXPECT_EQ(stored->data.priceIndex, 3);
  EXPECT_EQ(stored->GetLevelUpSku(), Ids::LEVELUP_5);
  EXPECT_EQ(stored->data.shownWithoutPurchaseCount, 1);
  stored->GetLevelUpSku();
  // On index 3 the second refusal is enough to go down, while index 1 bore nine.
  EXPECT_EQ(stored->data.priceIndex, 2);
}

// A player at level 22 who begins it for the second time.
class LevelUpInLevelTest : public testing::Test {
 protected:
  static void Prepare() {
    LevelPlayerPrefs::SetMaxUnlockedLevel(22);
    // The stored count is 2, and entering the level raises it to 3, as the first test checks.
    Preferences::SetText(LevelUpMonitor::PP_KEY, R"({"22":2})");
  }
  // Halving the shots makes the player run short, which is what brings the offer. The level gets 2
  // seconds first, so its own start is over.
  void BeShort() {
    game.Run(2);
    level.remainBubbleShoot = level.remainBubbleShoot / 2;
  }
  void ShootAway() {
    game.WaitForShot();
    game.TapAt({2.1f, 0.5f});
    game.Run(0.5);
  }

  // The game has to be declared before the reference to its controller, as members are built in
  // this order.
  PlayedLevel game{22, 7, {.prepare = Prepare}};
  GameplayController& level = game.Controller();
};

TEST_F(LevelUpInLevelTest, TheFirstHelpIsFreeAndLastsForTheLevel) {
  EXPECT_EQ(LevelUpMonitor::Instance()->GetPlayCount(22), 3);
  game.Run(2);
  EXPECT_FALSE(game.Find("Level Up/Content")->IsActive());
  BeShort();
  game.RunUntil([&] { return game.CanTap("LevelUpTutorial/Hint/Button"); });
  game.Run(0.5);
  game.Tap("LevelUpTutorial/Hint/Button");
  game.Run(1);
  game.Tap("LevelUpTutorial/Offer/Panel/Free");
  const int shots = level.remainBubbleShoot;
  for (int i = 0; i < 3; i++) {
    game.RunUntil([&] { return level.HasLoadedBoostBall(); });
    ShootAway();
    // Shots fired with the help are not taken from the remaining ones, so the number never falls
    // below what it was when the help came. Each turn waits for a new boost ball, which shows that
    // the help isn't over after one.
    EXPECT_GE(level.remainBubbleShoot, shots);
  }
  EXPECT_TRUE(UnlockManager::Instance()->GetLevelUpStatus());
}

TEST_F(LevelUpInLevelTest, TheFreeHelpHidesNoWin) {
  game.Run(2);
  game.TapAt({2.1f, 0.5f});
  level.remainBubbleShoot /= 2;  // it would be offered from this shot on
  game.Run(0.2);
  // The goal is reached while the ball is still on its way and shots are already short. The win
  // has to go ahead of the tutorial.
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  EXPECT_FALSE(game.Find("LevelUpTutorial"));
}

TEST_F(LevelUpInLevelTest, TheNextOneIsSold) {
  // The free help counts as already had, so the button leads to the offer with a price instead of
  // the tutorial.
  UnlockManager::Instance()->SetLevelUpStatus(true);
  BeShort();
  game.RunUntil([&] { return game.CanTap("Right/Level Up"); });
  game.Tap("Right/Level Up");
  game.RunUntil([&] { return game.CanTap("Panel/Buy"); });
  game.Pause();
  game.Resume();
  game.Run(1);
  EXPECT_FALSE(game.Find("Setting/Panel"));  // they would open behind the offer
  game.Tap("Panel/Buy");
  game.RunUntil([&] { return level.HasLoadedBoostBall(); });
  // A single purchase moves the price from index 0 to 1.
  EXPECT_EQ(LevelUpPriceManager::Instance()->data.priceIndex, 1);
}

TEST(LevelUpKeptTest, BoughtAfterTheLastShotItHelpsWhoGoesOn) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetUnlock(22); }});
  game.Lose();
  // The help arrives when the level is already lost and there is nothing to load it into. It must
  // wait until the player has paid to go on.
  LevelUpMonitor::GiveHelp();
  ItemManager::Gems = 5000;
  game.Tap("ContinueUI[Off]/Panel/Buy");
  game.RunUntil([&] { return game.Controller().HasLoadedBoostBall(); });
}

TEST(LevelUpKeptTest, TheSettingsOpenAlsoWhenItComesWhileABoostIsOnItsWay) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetUnlock(22); }});
  game.Controller().LoadBoostBubble(BoostType::Bomb, 1.1f);
  // Stops 0.6 into the 1.1 given for the Bomb, so the help comes while that is still under way.
  game.Run(0.6);
  LevelUpMonitor::GiveHelp();
  game.WaitForShot();
  EXPECT_TRUE(game.CanTap("HUD/Settings"));
}

TEST(LevelUpKeptTest, WhoHasEndlessShotsIsSoldNoMore) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetUnlock(22); }});
  game.Controller().remainBubbleShoot = 3;
  game.WaitForShot();
  game.TapAt({2.1f, 0.5f});
  // One of three shots is gone and more are on sale. Once the help is there that offer has to
  // disappear, although it was showing already.
  game.RunUntil([&] { return game.CanTap("Left/Add Ten"); });
  LevelUpMonitor::GiveHelp();
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Left/Add Ten"));
}

TEST(LevelUpKeptTest, HelpThatWonALevelIsUsedUpThoughTheGameEndsBeforeTheResult) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetUnlock(22); }});
  LevelUpMonitor::GiveHelp();
  // Gives the help a frame to be stored before the kill.
  game.Step();
  game.KillAndRestart();
  EXPECT_EQ(LevelUpMonitor::KeptHelp(), 1);  // nothing was won with it
  PlayedLevel::Enter(game, 22);
  PlayedLevel::ReachGoal();
  // Only one frame lies between reaching the goal and the kill, long before a win menu. By then
  // level 23 must be unlocked and the help used up, or it could be had twice.
  game.Step();
  game.KillAndRestart();
  game.RunUntil([&] { return game.CanTap("Buttons/Play"); });
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 23);
  EXPECT_EQ(LevelUpMonitor::KeptHelp(), 0);
}

TEST(LevelUpKeptTest, HelpThatWasPaidForOutsideALevelWaitsForTheNext) {
  PlayedMap game;
  game.WaitForTitle();
  // A purchase can only be started once billing is connected.
  game.RunUntil(&BillingManager::IsBillingConnected);
  BillingManager::Instance()->Purchase(Ids::LEVELUP_1, "Test");
  game.Run(2);
  // The purchase was made outside a level, so after the kill it can only come from what was
  // stored. Entering level 22 has to pick it up.
  game.KillAndRestart();
  PlayedLevel::Enter(game, 22);
  EXPECT_TRUE(*MapFlow::UsingLevelUp);
  game.RunUntil([] { return GameplayController::Instance()->HasLoadedBoostBall(); }, 60);
}

}  // namespace
