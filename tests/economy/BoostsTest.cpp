/*
 * Checks how boosts are owned, stored, bought, chosen for a level and used up. Ordinary boosts are
 * counted, while endless ones are kept as a time until which they last. Both must outlive a
 * restart, and data that is damaged or in an older form must still leave a usable state. Choosing
 * is separate from owning: a chosen boost is only taken from the stock when the level marks it as
 * used. Each test starts a game of its own, and the manager is asked for anew at each use, so
 * checks can go on after a restart.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/storage/Preferences.h"
#include "map/MapFlow.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

namespace {

using enum BoostType;

class BoostsTest : public testing::Test {
 protected:
  static Ref<BoostManager> Boosts() { return BoostManager::Instance(); }
  // For the endless boosts the quantity is minutes: giving Infinite_Arrow 60 twice leaves 120.
  static void Give(BoostType boost, int quantity) {
    Boosts()->AddBoost(boost, quantity, false, ReasonLabel::Testing, false, 0);
  }
  // Rounded, because a little time may pass between giving and asking. A negative result means
  // that the boost ended so many minutes ago.
  static int MinutesLeft(BoostType boost) {
    return RoundToInt(Boosts()->GetTimeRemainingForInfiniteBoost(boost).TotalMinutes());
  }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(BoostsTest, NewPlayersOwnOneOfEachStoryBoost) {
  std::string owned;
  for (const auto& [boost, count] : Boosts()->boostPurchased) {
    if (count > 0) owned += EnumName(boost) + std::to_string(count) + " ";
  }
  EXPECT_EQ(owned, "Freeze1 Parachute1 SuperBomb1 Sheild1 DoubleCollectiable1 ");
  // The spelling of this key is part of the stored data, and boosts that nobody owns are written
  // too, with 0.
  const std::string stored = Preferences::GetText("ppKeyBoostPurchased");
  EXPECT_NE(stored.find("\"inifiniteLife\":0"), std::string::npos) << stored;
}

TEST_F(BoostsTest, WhatIsOwnedSurvives) {
  Give(Bomb, 3);
  Give(Infinite_Arrow, 60);
  Give(Infinite_Arrow, 60);
  EXPECT_TRUE(Boosts()->SpendBoost(Bomb, ""));
  EXPECT_FALSE(Boosts()->SpendBoost(Snake, ""));
  game.Restart();
  EXPECT_EQ(Boosts()->GetBoostCount(Bomb), 2);
  EXPECT_EQ(Boosts()->GetBoostCount(Freeze), 1);
  EXPECT_EQ(MinutesLeft(Infinite_Arrow), 120);
  game.MoveDate(TimeSpan::FromHours(3));
  // 120 minutes were left and 180 have gone by, which makes -60.
  EXPECT_EQ(MinutesLeft(Infinite_Arrow), -60);
  // Time that has run out is not made up for. The new 30 minutes count from now and don't end at
  // -30.
  Give(Infinite_Arrow, 30);
  EXPECT_EQ(MinutesLeft(Infinite_Arrow), 30);

  // A text that breaks off in the middle can't be read, so the player gets the stock of a new one:
  // no Bomb and one Freeze.
  Preferences::SetText("ppKeyBoostPurchased", "{\"Bomb\":");
  game.Restart();
  EXPECT_EQ(Boosts()->GetBoostCount(Bomb), 0);
  EXPECT_EQ(Boosts()->GetBoostCount(Freeze), 1);
}

TEST_F(BoostsTest, TimesOfOldVersionsAreTakenOver) {
  // The date is fixed so that the stored ends can be worked out: from 12:00 to 15:00 is 180
  // minutes, while the end in December is already past.
  game.SetDate(DateTime(2024, 1, 1, 12, 0, 0, DateKind::Utc));
  Preferences::SetText("ppKeyInfiniteBoostPurchased", R"({"Infinite_Splash":"2024-01-01T15:00:00Z",)"
                                                      R"("Infinite_ThunderBubble":"2023-12-01T00:00:00Z"})");
  EXPECT_EQ(MinutesLeft(Infinite_Splash), 180);
  EXPECT_LT(MinutesLeft(Infinite_ThunderBubble), 0);
  EXPECT_EQ(Boosts()->infiniteBoostPurchased.Count(), 6);
  // The old entry is removed once it is taken over. The same 180 minutes after the restart show
  // that they are now stored elsewhere.
  EXPECT_FALSE(Preferences::Has("ppKeyInfiniteBoostPurchased"));
  game.Restart();
  EXPECT_EQ(MinutesLeft(Infinite_Splash), 180);
}

TEST_F(BoostsTest, CostGems) {
  ItemManager::Instance()->AddGems(100, ReasonLabel::Testing);
  EXPECT_TRUE(Boosts()->BuyBoost(Bomb, 3, 0));  // Bomb is not new at level 1: nothing is free
  // Three Bombs took 75 of the 100 gems. The next try names 26, one more than is left, and must
  // change neither gems nor stock.
  EXPECT_EQ(*ItemManager::Gems, 25);
  EXPECT_FALSE(Boosts()->BuyBoost(Bomb, 1, 26));
  EXPECT_EQ(Boosts()->GetBoostCount(Bomb), 3);

  LevelPlayerPrefs::SetMaxUnlockedLevel(7);
  // Level 7 is where Bomb first comes, and it is both unlocked and queued. The two Bombs then cost
  // nothing and the stock goes from 3 to 5.
  MapFlow::QueuedLevel = 7;
  EXPECT_TRUE(Boosts()->BuyBoost(Bomb, 2, 0));
  EXPECT_EQ(*ItemManager::Gems, 25);
  EXPECT_EQ(Boosts()->GetBoostCount(Bomb), 5);
}

// The taps build on one another. A second tap on Splash takes it back, and Bomb changes nothing,
// as it isn't chosen before a level. Freeze belongs to the other kind, so it throws Arrow out, and
// Arrow later does the same to Freeze and Sheild.
TEST_F(BoostsTest, TheTwoKindsAreNeverChosenTogether) {
  const struct {
    BoostType tapped;
    List<BoostType> chosen;
  } taps[] = {{Splash, {Splash}}, {Arrow, {Splash, Arrow}},   {Bomb, {Splash, Arrow}}, {Splash, {Arrow}},
              {Freeze, {Freeze}}, {Sheild, {Freeze, Sheild}}, {Arrow, {Arrow}}};
  for (const auto& [tapped, chosen] : taps) {
    Boosts()->TogglePreLevelBoost(tapped);
    EXPECT_EQ(Boosts()->preLevelBoosts, chosen) << EnumName(tapped);
  }
  Boosts()->AddFreeAwardedBoost(Arrow);
  EXPECT_TRUE(Boosts()->IsFreeBoost(Arrow));
  Boosts()->CheckForValidBoost(true);
  EXPECT_FALSE(Boosts()->IsAnyPreLevelBoostActivated());
  EXPECT_EQ(Boosts()->freePreLevelBooster, BoostType::None);
}

TEST_F(BoostsTest, AChosenOneThatHasBecomeEndlessIsNotSpent) {
  for (const BoostType boost : {Splash, Arrow}) {
    Give(boost, 1);
    Boosts()->TogglePreLevelBoost(boost);
  }
  // Splash becomes endless only after it was chosen, so what counts is the state when the boosts
  // are marked as used. Its single piece stays while that of Arrow goes.
  Give(Infinite_Splash, 30);
  Boosts()->MarkPreLevelBoostUsed();
  EXPECT_EQ(Boosts()->GetBoostCount(Splash), 1);
  EXPECT_EQ(Boosts()->GetBoostCount(Arrow), 0);
}

TEST_F(BoostsTest, OnlyUsableBoostsAreDrawn) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(11);  // Bomb came at 7, Magic at 10, Arrow comes at 20
  List<BoostType> some{Bomb, Arrow, Snake, Magic, DoubleScore};
  Boosts()->TogglePreLevelBoost(DoubleScore);
  const BoostType drawn = Boosts()->GetRandomBoost(some);
  EXPECT_TRUE(drawn == Bomb || drawn == Magic);
  // The list that was handed in is narrowed itself: only Bomb and Magic remain of the five.
  EXPECT_EQ(some.Count(), 2);
  List<BoostType> locked{Snake};
  EXPECT_EQ(Boosts()->GetRandomBoost(locked), BoostType::None);
}

}  // namespace
