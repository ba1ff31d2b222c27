/*
 * Checks how a player's progress decides which boosts, themes and map gates are open, and how the
 * analytics tier moves the start of ads. Each test runs in a freshly started app and asks
 * UnlockManager, whose answers follow from state held elsewhere: the highest level in
 * LevelPlayerPrefs, the current level, MapFlow::NewUnlockedLevel or the tier. That state therefore
 * has to be set before the question is asked.
 */
#include <gtest/gtest.h>

#include "analytics/LocalAnalytics.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "engine/app/App.h"
#include "map/MapFlow.h"

namespace {

class UnlockTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({.handDriven = true});
    unlocks = UnlockManager::Instance();
  }
  void TearDown() override { App::Quit(); }
  Ref<UnlockManager> unlocks;
};

TEST_F(UnlockTest, KindsUnlockWithTheHighestLevel) {
  const struct {
    BoostType boost;
    int level;  // -1 for never
  } cases[] = {{BoostType::Bomb, 7},    {BoostType::Snake, 100},      {BoostType::DoubleScore, 1},
               {BoostType::PeekUp, -1}, {BoostType::ThreeBomber, -1}, {BoostType::Infinite_Splash, -1}};
  for (const auto& [boost, level] : cases) {
    SCOPED_TRACE(EnumName(boost));
    // A boost marked -1 has to stay locked even at 75060, the highest level the game accepts.
    LevelPlayerPrefs::SetMaxUnlockedLevel(level < 0 ? 75060 : level);
    EXPECT_EQ(unlocks->IsUnlocked(boost), level > 0);
    // Level 1 has no locked side to test: a stored 0 is read back as level 1.
    if (level > 1) {
      LevelPlayerPrefs::SetMaxUnlockedLevel(level - 1);
      EXPECT_FALSE(unlocks->IsUnlocked(boost));
    }
  }
  LevelPlayerPrefs::SetMaxUnlockedLevel(7);
  EXPECT_EQ(unlocks->ToUnlockBoost(7, true), BoostType::Bomb);
  // With true, the boost is reported only while its level is the highest one reached; with false,
  // progress plays no part.
  LevelPlayerPrefs::SetMaxUnlockedLevel(8);
  EXPECT_EQ(unlocks->ToUnlockBoost(7, true), BoostType::None);
  EXPECT_EQ(unlocks->ToUnlockBoost(7, false), BoostType::Bomb);
  EXPECT_EQ(unlocks->ToUnlockDragonTheme(45, false), EnemyTheme::MiniBoss);
  EXPECT_EQ(unlocks->ToUnlockBabyBirdTheme(0, false), RescueBirdTheme::None);
}

TEST_F(UnlockTest, GatesOpenEvery15Levels) {
  // A region holds 15 levels, so the first locked one is (highest - 1) / 15 and scrolling ends at
  // its last level. For 16 that is region 1 and level 30. Stored values are brought into the range
  // 1 to 75060.
  const struct {
    int stored, highest, firstLocked, scrollable;
  } cases[] = {{0, 1, 0, 15},
               {15, 15, 0, 15},
               {16, 16, 1, 30},
               {31, 31, 2, 45},
               {75060, 75060, 5003, 75060},
               {80000, 75060, 5003, 75060}};
  for (const auto& [stored, highest, firstLocked, scrollable] : cases) {
    SCOPED_TRACE(stored);
    LevelPlayerPrefs::SetMaxUnlockedLevel(stored);
    EXPECT_EQ(UnlockManager::MaxLevelUnlocked(), highest);
    EXPECT_EQ(unlocks->GetFirstLockedGateRegion(), firstLocked);
    EXPECT_EQ(unlocks->GetCamLockLevel(), scrollable);
  }
  EXPECT_EQ(unlocks->GetMyRegion(15), 0);
  EXPECT_EQ(unlocks->GetMyRegion(16), 1);
  // By the formula this would be 75075 / 15 = 5005, so the result is capped at 5004.
  EXPECT_EQ(unlocks->GetMyRegion(75076), 5004);
  EXPECT_FALSE(unlocks->IsGateUnlocked(-1));
  EXPECT_FALSE(unlocks->IsGateUnlocked(5005));

  LevelPlayerPrefs::SetMaxUnlockedLevel(31);
  EXPECT_TRUE(unlocks->IsGateUnlocked(1));
  EXPECT_FALSE(unlocks->IsAnyGateToUnlock());
  // Region 1 ends with level 30, so its gate is the one being opened when 31 is newly reached. The
  // highest level alone, also 31, starts no opening.
  MapFlow::NewUnlockedLevel = 31;
  EXPECT_EQ(unlocks->GetUnlockingGateRegion(), 1);
  MapFlow::NewUnlockedLevel = -1;
  EXPECT_FALSE(unlocks->IsAnyGateToUnlock());
}

TEST_F(UnlockTest, LevelsThatExplainSomethingShowNoBanner) {
  std::string explaining;
  for (int level = 1; level <= 15; level++) {
    GlobalData::SetCurrentLevel(level);
    if (unlocks->IsBallTutorialLevel()) explaining += std::to_string(level) + " ";
  }
  EXPECT_EQ(explaining, "7 8 10 12 14 ");
}

TEST_F(UnlockTest, PayingPlayersSeeAdsLater) {
  EXPECT_EQ(unlocks->MIN_LEVEL_FOR_AD(), 11);
  LevelPlayerPrefs::SetMaxUnlockedLevel(200);
  EXPECT_TRUE(unlocks->IsNPSpecialUser());
  LocalAnalytics::Instance()->LocalData()->TierValue = 1;
  EXPECT_EQ(unlocks->MIN_LEVEL_FOR_AD(), 100);
  EXPECT_FALSE(unlocks->IsNPSpecialUser());
}

}  // namespace
