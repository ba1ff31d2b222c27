/*
 * Checks how scores, stars, pins and unlocked levels depend on each other and what is left of them
 * after a restart. No level is played: the tests call the static stores directly, in an app driven
 * by hand, so work spread over frames advances only with App::Step(). The progress lives in a
 * temporary folder, and a second Start() on that folder, or on a copy of it, plays the next launch
 * of the game.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "TestFolder.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/LevelsConfigDownloader.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/app/App.h"
#include "engine/storage/Preferences.h"
#include "services/web/LocalWebServers.h"

namespace {

class LevelProgressTest : public testing::Test {
 protected:
  LevelProgressTest() { Start(folder.Path()); }
  ~LevelProgressTest() override { App::Quit(); }

  // Also called by tests after App::Quit(), as the next launch. The 404 must be in place before
  // the table is loaded, so that a request for a published table can't bring in other star limits.
  static void Start(const std::string& data) {
    App::Start(App::WithContent({.dataFolder = data, .handDriven = true}));
    Service<WebServers>::As<LocalWebServers>()->server.Serve("/data/", LocalReply{.status = 404});
    LevelPlayerPrefs::Instance();
    GlobalData::LoadLevelData();
  }
  // Gives levels 1 to last one squirrel bird, 20 balls and the star limits 100, 200 and 300. The
  // rows go into the original table, and leaving the love tale mode afterwards makes the lookups
  // use it.
  static void AddRows(int last) {
    for (int level = 1; level <= last; level++) {
      GlobalData::OriginalLevelConfigDataMap->Set(
          level, MakeShared<GlobalData::LevelConfigData>(level, 1, 20, 100, 200, 300, 0, 0));
    }
    GlobalData::ExitLoveTaleMode();
  }

  // Built before the constructor's body runs and removed after the destructor's, so it is there
  // for the first Start() and outlasts App::Quit().
  TestFolder folder;
};

TEST_F(LevelProgressTest, StarsFollowFromTheBestScore) {
  AddRows(10);
  LevelPlayerPrefs::SetUnlock(5);
  // A limit counts as reached when the score equals it: 99 gives no star, 100 gives one. Level 6
  // has the score for three stars but gets none, because only levels up to 5 are unlocked.
  const struct { int level, score, stars; } cases[] = {{1, 99, 0}, {2, 100, 1}, {3, 200, 2}, {5, 300, 3}, {6, 300, 0}};
  for (const auto& [level, score, stars] : cases) {
    LevelPlayerPrefs::SetScore(level, score);
    // A worse result must not replace the best one; 90 instead of 100 would cost level 2 its star.
    LevelPlayerPrefs::SetScore(level, score - 10);
    EXPECT_EQ(LevelPlayerPrefs::GetScore(level), score);
    EXPECT_EQ(LevelPlayerPrefs::GetStar(level), stars) << level;
  }
  // Stars are worked out from the row when asked for, not kept with the score: with the limit at
  // 90 the old 99 is worth one.
  GlobalData::GetLevelConfig(1)->StarOneScore = 90;
  EXPECT_EQ(LevelPlayerPrefs::GetStar(1), 1);
  // A star number outside 1 to 3 is moved to the nearest one, so 0 asks for the first limit and 4
  // for the third.
  EXPECT_EQ(LevelPlayerPrefs::GetScoreForStar(2, 0), 100);
  EXPECT_EQ(LevelPlayerPrefs::GetScoreForStar(2, 4), 300);
}

TEST_F(LevelProgressTest, StarsAreCountedOverSomeSteps) {
  AddRows(600);
  LevelPlayerPrefs::SetMaxUnlockedLevel(600);
  for (int level = 1; level <= 600; level++) LevelPlayerPrefs::SetScore(level, 100);
  // Static, so that the handler needs no capture of a local that may be gone; set to 0 separately
  // because a static keeps its value when the test is repeated in one process.
  static int told;
  told = 0;
  LevelPlayerPrefs::TotalStarsUpdated->Add([] { told++; });
  // The first request only begins the count and returns what is known so far. Two steps are not
  // enough for 600 levels.
  EXPECT_EQ(LevelPlayerPrefs::GetTotalStars(), 0);
  App::Step();
  App::Step();
  EXPECT_EQ(told, 0);
  // What changes meanwhile, and what is asked for meanwhile, is not lost; and the story's table doesn't matter.
  LevelPlayerPrefs::SetScore(1, 300);
  GlobalData::EnterLoveTaleMode();
  LevelPlayerPrefs::GetTotalStars();
  for (int i = 0; i < 10; i++) App::Step();
  EXPECT_EQ(told, 1);
  // 600 levels with one star each, and level 1 rose from one star to three in the middle of the
  // count.
  EXPECT_EQ(LevelPlayerPrefs::GetTotalStars(), 602);
}

TEST_F(LevelProgressTest, ANewTableCountsTheStarsAnew) {
  // The first call sets the count going, the steps let it finish, and the second call reads the
  // result.
  const auto count = [] {
    LevelPlayerPrefs::GetTotalStars();
    for (int i = 0; i < 5; i++) App::Step();
    return LevelPlayerPrefs::GetTotalStars();
  };
  LevelPlayerPrefs::SetScore(1, 100);
  EXPECT_EQ(count(), 0);
  // The next start finds this table. Its limits for level 1 are 50, 90 and 150, so the kept score
  // of 100, worth nothing before, now gives two stars.
  Preferences::SetText(LevelsConfigDownloader::PP_KEY, "version,1000\n1,50,90,150,9,1,3,5,12,0,0,0");
  App::Quit();
  Start(folder.Path());
  EXPECT_EQ(count(), 2);
}

TEST_F(LevelProgressTest, APinIsWonOnceAndStays) {
  LevelPlayerPrefs::SetFirstPinStatus(9, false);
  EXPECT_FALSE(LevelPlayerPrefs::GetFirstPinStatus(9));
  LevelPlayerPrefs::SetFirstPinStatus(9, true);
  // A later false must not take back a pin that was won.
  LevelPlayerPrefs::SetFirstPinStatus(9, false);
  EXPECT_TRUE(LevelPlayerPrefs::GetFirstPinStatus(9));
  // The two calls below take the level from here, not from an argument.
  GlobalData::Level = 4;
  EXPECT_FALSE(LevelPlayerPrefs::IsLevelPreviouslyPlayed(false));
  LevelPlayerPrefs::CheckAndSetFirstPinData();
  EXPECT_TRUE(LevelPlayerPrefs::IsLevelPreviouslyPlayed(false));
  // Level 4 now counts as played, but that alone wins no pin.
  EXPECT_FALSE(LevelPlayerPrefs::GetFirstPinStatus(4));

  // Nobody notes the end of a game that is killed in a level.
  GlobalData::Level = 5;
  LevelUpMonitor::Instance()->LevelStarted(5);
  EXPECT_FALSE(LevelPlayerPrefs::IsLevelPreviouslyPlayed(false));
  // A second start with no end in between is the only sign that level 5 was begun before.
  LevelUpMonitor::Instance()->LevelStarted(5);
  EXPECT_TRUE(LevelPlayerPrefs::IsLevelPreviouslyPlayed(false));
}

TEST_F(LevelProgressTest, UnlocksRiseAndCanBeTakenBack) {
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
  // With only level 1 open there is nothing to take back, and the next unlock must still work.
  LevelPlayerPrefs::DeleteUnlock(1);
  EXPECT_TRUE(LevelPlayerPrefs::SetUnlock(10));
  // The result tells whether something new was opened, so the second call returns false.
  EXPECT_FALSE(LevelPlayerPrefs::SetUnlock(10));
  LevelPlayerPrefs::DeleteUnlock(11);
  EXPECT_TRUE(LevelPlayerPrefs::GetUnlock(10));
  // Takes back level 7 and what lies above it, which leaves 6 as the highest. Level 11 was above
  // the highest, so that call changed nothing.
  LevelPlayerPrefs::DeleteUnlock(7);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 6);
}

TEST_F(LevelProgressTest, AKillOnTheWinScreenLosesNothing) {
  LevelPlayerPrefs::SetScore(1, 5000);
  LevelPlayerPrefs::SetFirstPinStatus(1, true);
  LevelPlayerPrefs::SetUnlock(2);
  // One step has to be enough to bring all three changes to the disk.
  App::Step();
  // The device as it is at this moment: nothing more is written.
  TestFolder copy;
  std::filesystem::copy(folder.Path(), copy.Path(), std::filesystem::copy_options::recursive);
  App::Quit();
  Start(copy.Path());
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 5000);
  EXPECT_EQ(LevelPlayerPrefs::GetStar(1), 3);
  EXPECT_TRUE(LevelPlayerPrefs::GetFirstPinStatus(1));
  EXPECT_TRUE(LevelPlayerPrefs::GetUnlock(2));
}

TEST_F(LevelProgressTest, AWipedAccountIsNotWrittenBack) {
  LevelPlayerPrefs::SetScore(1, 5000);
  App::Step();
  Preferences::DeleteAll();
  // Without this, the scores still held in memory could be saved again after the wipe. The new
  // score for level 2 gives the game something to save.
  QivSingletonBase::CanSave = false;
  LevelPlayerPrefs::SetScore(2, 5000);
  App::Step();
  App::Quit();
  Start(folder.Path());
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 0);
}

}  // namespace
