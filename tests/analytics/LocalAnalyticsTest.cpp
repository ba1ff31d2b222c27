/*
 * Checks how sessions, days, play time, levels and purchases are counted in the record that
 * LocalAnalytics keeps. The app is stepped by hand and the device clock stands still unless a test
 * moves it, so the limits can be hit to the second. A restart reuses the same data folder, which
 * carries the record from one run to the next.
 */
#include "analytics/LocalAnalytics.h"

#include <gtest/gtest.h>

#include "TestFolder.h"
#include "engine/app/App.h"
#include "engine/culture/DeviceClock.h"
#include "engine/world/Time.h"

namespace {

class LocalAnalyticsTest : public testing::Test {
 protected:
  LocalAnalyticsTest() { Start(); }
  // Runs while the folder member still exists, so the app can write its data before the folder
  // goes.
  ~LocalAnalyticsTest() override { App::Quit(); }
  void Start() {
    App::Start({.dataFolder = folder.Path(), .handDriven = true});
    DeviceClock::Set(now);
    DeviceClock::HoldStill(true);
    // Asked for its effect: the record and the session begin here, not at a test's first question.
    LocalAnalytics::Instance();
  }
  void Restart(TimeSpan after) {
    App::Quit();
    // Pauses move the device clock but not this value, so a restart counts from the last start,
    // not from the end of a pause.
    now += after;
    Start();
  }
  void Play(int seconds) {
    for (int i = 0; i < seconds * 60; i++) App::Step();
  }
  // Moves the device clock and the engine's time by the same amount, as a real absence would.
  void PauseFor(int seconds) {
    App::Pause();
    DeviceClock::Move(TimeSpan(0, 0, seconds));
    Time::PassPaused(seconds);
    App::Resume();
  }
  static Shared<LocalAnalytics::Data> Data() { return LocalAnalytics::Instance()->LocalData(); }

  TestFolder folder;
  DateTime now{2026, 3, 1, 23, 0, 0, DateKind::Utc};
};

// A session is counted when the game pauses, once however often it goes on. 199 seconds away
// continue it and 200 begin a new one, which is why the count stays 1 until the next pause.
TEST_F(LocalAnalyticsTest, AShortPauseContinuesTheSession) {
  const auto analytics = LocalAnalytics::Instance();
  EXPECT_TRUE(analytics->IsFirstSession());
  PauseFor(199);
  EXPECT_TRUE(analytics->IsContinuedSession);
  EXPECT_EQ(Data()->SessionCount, 1);
  PauseFor(200);
  EXPECT_FALSE(analytics->IsContinuedSession);
  EXPECT_EQ(Data()->SessionCount, 1);
  PauseFor(10);
  EXPECT_EQ(Data()->SessionCount, 2);
}

// The pause has already booked the session and its minute; quitting while paused must not book
// them again.
TEST_F(LocalAnalyticsTest, ASessionAndItsTimeCountOnceWhenAPausedGameEnds) {
  Play(60);
  App::Pause();
  Restart(TimeSpan(0, 1, 0));
  EXPECT_EQ(Data()->SessionCount, 1);
  EXPECT_NEAR(Data()->TotalPlayTimeMin, 1, 0.001);
}

// Starts at 23:00 and 23:59 share a day. The pause crosses midnight without counting, the start at
// 00:01 is the second day, and a year's absence adds one day, not 365.
TEST_F(LocalAnalyticsTest, DaysCountByStartsAndInUtc) {
  EXPECT_EQ(Data()->NumUniqueDays, 1);
  Restart(TimeSpan(0, 59, 0));
  EXPECT_EQ(Data()->NumUniqueDays, 1);
  PauseFor(3600);
  EXPECT_EQ(Data()->NumUniqueDays, 1);
  Restart(TimeSpan(0, 2, 0));
  EXPECT_EQ(Data()->NumUniqueDays, 2);
  Restart(TimeSpan::FromDays(365));
  EXPECT_EQ(Data()->NumUniqueDays, 3);
}

// The 30 seconds away are too short to end the session, so it holds 10 + 5 seconds, of which 5
// follow the resume.
TEST_F(LocalAnalyticsTest, PlayTimeLeavesOutTheBackground) {
  Play(10);
  PauseFor(30);
  Play(5);
  const auto analytics = LocalAnalytics::Instance();
  EXPECT_NEAR(analytics->GetSessionPlayTimeFromLastResumeInSeconds(), 5, 0.01);
  EXPECT_NEAR(analytics->GetSessionPlayTimeInSeconds(), 15, 0.01);
  EXPECT_NEAR(analytics->GetSessionPlayTimeInRealtimeSeconds(), 15, 0.01);
}

// 75060 is the highest level accepted. One more resets the maximum to 0 instead of keeping the old
// one, but still counts as a play.
TEST_F(LocalAnalyticsTest, LevelsBeyondTheLastOneAreNone) {
  const auto analytics = LocalAnalytics::Instance();
  analytics->ReportLevelPlay(75060);
  EXPECT_EQ(Data()->MaxLevelPlayed, 75060);
  analytics->ReportLevelPlay(75061);
  EXPECT_EQ(Data()->MaxLevelPlayed, 0);
  EXPECT_EQ(Data()->NumTimesLevelPlayed, 2);
}

// A missing cloud record changes nothing, and the second merge adds nothing: 50 sessions, not 100.
// The cloud's level 80000 is beyond the last one, so the local 12 stays. A revenue of 1.99 does
// not yet make a paid user, 2 does.
TEST_F(LocalAnalyticsTest, AnOlderInstallationIsAddedOnce) {
  auto cloud = MakeShared<LocalAnalytics::Data>();
  cloud->InstallationDate = now - TimeSpan::FromDays(100);
  cloud->SessionCount = 50;
  cloud->MaxLevelPlayed = 80000;
  cloud->IapRevenue = 1.99;
  cloud->LastPurchasedDate = now - TimeSpan::FromDays(1);
  Data()->MaxLevelPlayed = 12;
  const auto analytics = LocalAnalytics::Instance();
  analytics->RetrievedFromCloud(nullptr);
  analytics->RetrievedFromCloud(cloud);
  analytics->RetrievedFromCloud(cloud);
  EXPECT_EQ(Data()->SessionCount, 50);
  EXPECT_EQ(Data()->MaxLevelPlayed, 12);
  EXPECT_EQ(Data()->LastPurchasedDate, cloud->LastPurchasedDate);
  EXPECT_FALSE(analytics->IsPaidUser());
  Data()->IapRevenue = 2;
  EXPECT_TRUE(analytics->IsPaidUser());
}

TEST_F(LocalAnalyticsTest, ABrokenRecordStartsAgain) {
  App::Quit();
  // Not done with Start(), which would create the record before the broken text is in place.
  App::Start({.dataFolder = folder.Path(), .handDriven = true});
  Preferences::SetText("LocalAnalytics.Data", "{\"SessionCount\":");
  EXPECT_EQ(Data()->SessionCount, 0);
}

}  // namespace
