/*
 * Checks the reward boxes on the map: at which levels they stand, what they pay and that being cut
 * off costs nothing. The boxes have to be spawned before the map opens, and a box's progress is
 * read from the animation of its chest. The last test makes boxes by hand for the rush that wins
 * several levels in a row, whose progress is kept in the preferences.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/storage/Preferences.h"
#include "map/MapFlow.h"
#include "map/boxes/MapAchievementBox.h"
#include "map/boxes/QivMapAchievementManager.h"
#include "map/levels/BranchPairSetup.h"

namespace {

class BoxesTest : public testing::Test {
 protected:
  void OpenMapWithBoxes(int level) {
    game.WaitForTitle();
    QivMapAchievementManager::Instance()->SpawnRewardBoxes();
    game.OpenMap(level);
    game.Run(2);
  }
  std::string Look() const { return game.Get<SkeletonView>("AchievementBox/Chest")->Current(); }

  PlayedMap game;
};

TEST_F(BoxesTest, EveryThirtiethLevelHasOneOnceTheyAreSpawned) {
  game.WaitForTitle();
  const auto boxes = QivMapAchievementManager::Instance();
  EXPECT_FALSE(boxes->IsAchievementLevel(38));
  boxes->SpawnRewardBoxes();
  // Boxes stand at 38 and each 30 levels on. Counted from 0, these are boxes 0, 1, 3 and 2500,
  // while 2 and 5 below hold no gems, which fits a cycle of three with the last one different.
  for (const int level : {38, 68, 128, 75038}) EXPECT_TRUE(boxes->GetAchievement(level)->isGemBox) << level;
  for (const int level : {98, 188}) EXPECT_FALSE(boxes->GetAchievement(level)->isGemBox) << level;
  // 8 is a step too early, 37 lies beside a box, and 75068 is one step past the last.
  for (const int level : {8, 37, 75068}) EXPECT_FALSE(boxes->IsAchievementLevel(level)) << level;
}

TEST_F(BoxesTest, ItOpensAfterTheFirstWinAndPaysOnce) {
  OpenMapWithBoxes(38);
  EXPECT_EQ(Look(), "Idle");
  game.ComeBackFrom(38);
  game.RunUntil([&] { return Look() == "Claimed"; });
  game.RunUntil([] { return ItemManager::Gems > 0 && MapFlow::FinishedMoveSquirrelIcon; });
  const int paid = ItemManager::Gems;
  EXPECT_TRUE(paid == 10 || paid == 15 || paid == 20) << paid;
  // A second win finds the chest in another pose and must leave the gems as they are.
  game.ComeBackFrom(38);
  game.Run(8);
  EXPECT_EQ(Look(), "Reveal");
  EXPECT_EQ(*ItemManager::Gems, paid);
}

TEST_F(BoxesTest, AKillWhileItOpensLosesNothing) {
  OpenMapWithBoxes(38);
  game.ComeBackFrom(38);
  game.RunUntil([&] { return Look() == "Claimed"; });
  game.KillAndRestart();
  game.GoToMap();
  // 10 is the least a box pays, so reaching it shows that the reward has come after the kill.
  game.RunUntil([] { return ItemManager::Gems >= 10; });
}

TEST_F(BoxesTest, TheRushWinsFourLevelsAlsoWhenItWasCutOff) {
  for (const bool isCutOff : {false, true}) {
    game.WaitForTitle();
    // The second round needs levels 16 to 19 unwon again, as the first has given them three stars
    // each.
    for (int level = 16; level < 20; level++) LevelPlayerPrefs::DeleteScore(level);
    game.OpenMap(15);
    const auto makeBox = [&](int level) {
      GameObject* box = GameObject::Copy(*BranchPairSetup::Instance()->achievementBox, game.Find("Levels/15").Get());
      box->SetActive(true);
      box->Get<MapAchievementBox>()->Initialize(level);
      return box->Get<MapAchievementBox>();
    };
    // The rush starts from a box at level 15, the level reached, and not from one at level 14.
    EXPECT_FALSE(makeBox(14)->ShowLevelUnlocked());
    EXPECT_TRUE(makeBox(15)->ShowLevelUnlocked());
    game.Run(1);
    // "N" marks a rush that has begun and is not finished. It is what remains after a restart.
    EXPECT_EQ(Preferences::GetText("LR_UNLOCK_STATUS"), "N");
    if (isCutOff) {
      game.Restart();
      game.GoToMap();
      // Making a box is enough to take up the interrupted rush; ShowLevelUnlocked is not called
      // again.
      makeBox(38);
    }
    game.RunUntil([] { return Preferences::GetText("LR_UNLOCK_STATUS") == "Y"; }, 60);
    EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 20);
    for (int level = 16; level < 20; level++) EXPECT_EQ(LevelPlayerPrefs::GetStar(level), 3) << level;
    game.Restart();
  }
}

}  // namespace
