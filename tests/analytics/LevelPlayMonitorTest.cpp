/*
 * Plays one short level for each row of a table and compares what LevelPlayMonitor sends to two
 * services. The event collector hears of each result, while web analytics gets wins and losses
 * from the reporting level on. A level-up is told to the web even below that level.
 */
#include "analytics/LevelPlayMonitor.h"

#include <gtest/gtest.h>

#include "Driver.h"
#include "config/GlobalData.h"
#include "core/QivFire.h"
#include "economy/BoostType.h"
#include "engine/storage/Preferences.h"
#include "services/Services.h"
#include "services/analytics/LocalEventCollector.h"
#include "services/analytics/LocalWebAnalytics.h"

namespace {

TEST(LevelPlayMonitorTest, EveryResultIsReportedButToTheWebOnlyFromSomeLevelOn) {
  Driver game;
  *QivFire::IsAvailable = *QivFire::isInitialized = true;
  // Stored before the monitor is first asked for, so the limit between rows 49 and 50 is fixed.
  Preferences::SetInt("LevelPlayMonitor.PP_KEY_REPORTING_LEVEL", 50);
  const auto monitor = LevelPlayMonitor::Instance();
  const auto web = Service<WebAnalytics>::As<LocalWebAnalytics>();
  const auto collector = Service<EventCollector>::As<LocalEventCollector>();

  const struct {
    int level;
    bool won, usedLevelUp;
    const char* told;  // to the web
  } cases[] = {
      {49, true, false, ""},
      {49, false, false, ""},
      {50, true, false, R"("action":"Win","label":"0050","value":5)"},
      {50, false, false, R"("action":"Lose","label":"0050","value":5)"},
      {3, true, true, R"("action":"LevelUp","label":"0003"})"},
  };
  for (const auto& [level, won, usedLevelUp, told] : cases) {
    SCOPED_TRACE(std::to_string(level) + told);
    GlobalData::Level = level;
    monitor->LevelStarted(level, level, 20);
    // Three shots and two boosts make the five balls expected below; the popped bubble adds none.
    for (int i = 0; i < 3; i++) monitor->BallShooted();
    monitor->PositiveBubblePop();
    monitor->BoostUsed(BoostType::Bomb);
    monitor->BoostUsed(BoostType::Arrow);
    // Drops what starting and playing the level sent, so that the checks see the finish alone.
    web->ForgetCalls();
    collector->ForgetCalls();
    monitor->LevelFinished(won, usedLevelUp, 1000);
    EXPECT_NE(collector->Calls("LogEvent").front().ToText().find("\"Balls\":5,\"Score\":1000"), std::string::npos);
    std::string events;
    for (const ServiceCall& hit : web->Calls("Send")) {
      if (hit.arguments[0].AsText() == "Event") events += hit.ToText();
    }
    // An empty text is found in anything, so this comparison is what proves that the web heard
    // nothing.
    EXPECT_EQ(events.empty(), std::string(told).empty()) << events;
    EXPECT_NE(events.find(told), std::string::npos) << events;
  }
}

}  // namespace
