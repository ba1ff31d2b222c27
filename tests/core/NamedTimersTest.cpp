/*
 * Checks QivEventManager, which keeps named timers, each with the time of its next hit and a
 * period. They are stored together as JSON under one preference key, so they survive a restart.
 * Registering creates a timer, and the reset methods move its next hit; most of them need a known
 * name.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/time/QivEventManager.h"
#include "engine/culture/DeviceClock.h"
#include "engine/storage/Preferences.h"

namespace {

class NamedTimersTest : public testing::Test {
 protected:
  // With the clock held still the remaining seconds can be compared exactly.
  void SetUp() override { DeviceClock::HoldStill(true); }
  static Ref<QivEventManager> Timers() { return QivEventManager::Instance(); }
  static double Left(const std::string& name) { return Timers()->GetTimeRemaining(name).TotalSeconds(); }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(NamedTimersTest, TheFirstPeriodStays) {
  // For an unknown name the second argument is the answer, and asking doesn't create a timer.
  EXPECT_TRUE(Timers()->IsReady("gift", true));
  EXPECT_FALSE(Timers()->IsReady("gift", false));
  EXPECT_EQ(Preferences::GetText("PPKey"), "{}");

  Timers()->RegisterEventHours("gift", 1, 24);
  // A known name keeps its values, so the first hit stays one hour away, not five.
  Timers()->RegisterEventHours("gift", 5, 5);
  EXPECT_EQ(Left("gift"), 3600);
  // The 48 is ignored as well: the reset uses the 24 hours registered first, which are 86400 s.
  // For an unknown name, as below, the same call registers it.
  Timers()->ResetRegisterEventHours("gift", 48);
  EXPECT_EQ(Left("gift"), 86400);
  Timers()->ResetRegisterEventForcedTime("gift", 60);
  EXPECT_EQ(Left("gift"), 60);
  Timers()->ResetEvent("gift");
  EXPECT_EQ(Left("gift"), 86400);
  Timers()->ResetRegisterEventHours("new", 24);
  EXPECT_EQ(Left("new"), 86400);
  Timers()->ResetEvent("new", 7);
  EXPECT_EQ(Left("new"), 7);
  Timers()->NowEvent("new");
  EXPECT_TRUE(Timers()->IsReady("new", false));
}

TEST_F(NamedTimersTest, CountsMissedPeriods) {
  Timers()->RegisterEvent("spin", 10, 100);
  // The first hit comes after 10 s and another each 100 s: 109 s give 1, 110 s give 2, and 260 s
  // give 1 + 250 / 100 = 3.
  const int expected[][2] = {{9, 0}, {10, 1}, {109, 1}, {110, 2}, {260, 3}};  // seconds passed, count
  int passed = 0;
  for (const auto& [seconds, count] : expected) {
    // The table counts from the start but the clock moves by differences, so from 10 to 109 it
    // moves 99 s.
    game.MoveDate(TimeSpan::FromSeconds(seconds - std::exchange(passed, seconds)));
    EXPECT_EQ(Timers()->GetReadyCount("spin"), count) << seconds;
  }
  EXPECT_EQ(Left("spin"), -250);
}

TEST_F(NamedTimersTest, LiveInOneTextThatSurvives) {
  game.SetDate(DateTime(2024, 1, 1, 12, 0, 0, DateKind::Utc));
  Timers()->RegisterEvent("gift", 3600, 86400);
  EXPECT_EQ(Preferences::GetText("PPKey"), R"({"gift":{"lifeTime":86400.0,"nextHit":"2024-01-01T13:00:00Z"}})");
  game.Restart();
  EXPECT_FALSE(Timers()->IsReady("gift", true));
  game.MoveDate(TimeSpan::FromHours(1));
  EXPECT_TRUE(Timers()->IsReady("gift", false));

  // A text that can't be read counts as no timers at all, and registering must work again
  // afterwards.
  for (const char* broken : {"null", "{\"gift\":", "{\"gift\":{\"nextHit\":\"soon\"}}"}) {
    Preferences::SetText("PPKey", broken);
    game.Restart();
    EXPECT_TRUE(Timers()->IsReady("gift", true));
    Timers()->RegisterEvent("gift", 10, 10);
    EXPECT_FALSE(Timers()->IsReady("gift", true)) << broken;
  }
}

TEST_F(NamedTimersTest, UnknownNamesAreTold) {
  game.ReadLog();
  Timers()->ResetEvent("who");
  Timers()->ResetEvent("who", 5);
  Timers()->NowEvent("who");
  EXPECT_EQ(Left("who"), 0);
  // The four calls above log one line each, and the remaining time of an unknown name is 0.
  const std::string line = "Please register event first: who\n";
  EXPECT_EQ(game.ReadLog(), line + line + line + line);
  EXPECT_FALSE(Timers()->Validate("who"));
}

}  // namespace
