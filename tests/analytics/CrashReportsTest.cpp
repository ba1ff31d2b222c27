/*
 * Drives the static crash-reporting calls and checks which service calls come out at the other
 * end. LocalCrashReports keeps a list of what it was told, and the tests read that list back by
 * call name. The list grows through a test, so counts include what earlier steps sent.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "core/QivFire.h"
#include "engine/app/Platform.h"
#include "services/crashes/LocalCrashReports.h"

namespace {

using Crashes = QivFirebaseCrashlytics;

class CrashReportsTest : public testing::Test {
 protected:
  // Members are built before this body runs, so the flags are raised on a Driver that already
  // exists. With both up, reports go out although no test here runs the game's own start.
  CrashReportsTest() {
    *QivFire::IsAvailable = true;
    *QivFire::isInitialized = true;
  }
  static Shared<LocalCrashReports> Reports() { return Service<CrashReports>::As<LocalCrashReports>(); }
  // The last value set under a name wins, as on the service; a name that was not set gives an
  // empty text.
  static std::string Key(const std::string& name) {
    std::string value;
    for (const ServiceCall& call : Reports()->Calls("SetCustomKey")) {
      if (call.arguments[0].AsText() == name) value = call.arguments[1].AsText();
    }
    return value;
  }
  Driver game;
};

// A text is cut into pieces of 99 under the keys "0", "1" and so on: 250 characters give 99 + 99 +
// 52. Twenty keys are the limit, so 2500 characters lose what lies beyond 1980. The dot in the
// reporter's name becomes an underscore, and an empty text records no exception.
TEST_F(CrashReportsTest, ALongReportIsSplitOverKeys) {
  Crashes::SendErrorReport("bubble.resetself", std::string(250, 'x'));
  EXPECT_EQ(Key("0").size(), 99u);
  EXPECT_EQ(Key("2").size(), 52u);
  // Must be asked before the longer report below, which fills key "3" as well.
  EXPECT_EQ(Key("3"), "");
  const std::string line = "Non-fatal error reported by: bubble_resetself";
  EXPECT_EQ(Reports()->Calls("Log").back().arguments[0].AsText(), line);
  EXPECT_EQ(Reports()->Calls("RecordException").back().arguments[0].AsText(), line);
  Crashes::SendErrorReport("", std::string(2500, 'y'));
  EXPECT_EQ(Key("19").size(), 99u);
  EXPECT_EQ(Key("20"), "");
  Crashes::SendErrorReport("nobody", "");
  EXPECT_EQ(Reports()->Calls("RecordException").size(), 2u);
}

// Five calls leave three recorded exceptions. The recorded error is also the last service call, so
// the custom keys are set before it.
TEST_F(CrashReportsTest, TheSameErrorTwiceInARowIsReportedOnce) {
  const auto first = std::make_exception_ptr(std::runtime_error("same"));
  const auto second = std::make_exception_ptr(std::runtime_error("same"));
  for (const auto& error : {first, first, second}) Crashes::LogException(error);
  Crashes::SendReport("broken", "here", LogKind::Warning);
  Crashes::SendReport("broken", "here", LogKind::Error);
  EXPECT_EQ(Reports()->Calls("RecordException").size(), 3u);
  EXPECT_EQ(Reports()->Calls().back().ToText(), R"(RecordException("broken","here"))");
  EXPECT_EQ(Key("BuildVersion"), "1.0.0-1");
  EXPECT_EQ(Key("SessionCount"), "00000");
}

// The store flag silences LogException completely, while SendErrorReport still records.
TEST_F(CrashReportsTest, DevicesWithTheAmazonStoreReportNoExceptions) {
  Platform::Profile().amazonStore = true;
  Crashes::LogException(std::make_exception_ptr(std::runtime_error("lost")));
  EXPECT_TRUE(Reports()->Calls().empty());
  Crashes::SendErrorReport("map", "missing");
  EXPECT_EQ(Reports()->Calls("RecordException").size(), 1u);
}

// Twenty-one ads, 0 to 20, go into a queue of twenty, so number 0 drops out at the front.
TEST_F(CrashReportsTest, OnlyTheLatestAdsAreKept) {
  for (int i = 0; i <= 20; i++) Crashes::SetAdActivity("Video", std::to_string(i), "Admob");
  const std::string queue = Key("AdActivity");
  EXPECT_TRUE(queue.starts_with(R"(["Video : Admob : 1",)")) << queue;
  EXPECT_TRUE(queue.ends_with(R"("Video : Admob : 20"])")) << queue;
  EXPECT_EQ(Key("LastActivity"), "Video : Admob : 20");
}

// An unavailable service gets no call, yet the line still lands in the game's own log.
TEST_F(CrashReportsTest, LogLinesWaitForNothing) {
  *QivFire::IsAvailable = false;
  Crashes::SendLog("early");
  EXPECT_TRUE(Reports()->Calls().empty());
  EXPECT_NE(game.ReadLog().find("]:+ early"), std::string::npos);
}

}  // namespace
