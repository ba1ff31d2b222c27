/*
 * Runs the clock that corrects the device's date against a local time pool, then without a pool,
 * when the plugin's offset has to do. Each test moves the servers or the plugin, lets the driver
 * run for some seconds and compares the clock with the device. Since servers are placed relative
 * to the device, a negative value makes the device look ahead.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/time/UnbiasedTime.h"
#include "engine/net/Reachability.h"
#include "services/time/LocalTimePlugin.h"
#include "services/web/LocalWebServers.h"

namespace {

double DeviceAhead(DateTime trusted) { return (DateTime::UtcNow() - trusted).TotalSeconds(); }

class NetworkTimeTest : public testing::Test {
 protected:
  void SetUp() override { QivUpdateManager::Instance(); }

  // As long as the pool is out of reach nothing but the plugin counts.
  struct NoPool : WebServers {
    std::vector<std::string> TimeSites() override { return {}; }
    std::string LocationSite() override { return {}; }
    std::string DataSite() override { return {}; }
    Pool TimePool() override { return {"127.0.0.1", 1}; }
  };

  Driver game{{.content = "tests/engine/data"}};
  Shared<LocalWebServers> servers = Service<WebServers>::As<LocalWebServers>();
  Shared<LocalTimePlugin> plugin = Service<TimePlugin>::As<LocalTimePlugin>();
};

TEST_F(NetworkTimeTest, ThePoolCorrectsTheDevice) {
  servers->SetAhead(TimeSpan::FromMinutes(-10));
  std::vector<UnbiasedTime::InternetStatus> told;
  UnbiasedTime::OnInternetStatusChanged->Add([&](UnbiasedTime::InternetStatus status) { told.push_back(status); });
  // The static call must work with no clock made, and must not make one, as the next check shows.
  EXPECT_LT(DeviceAhead(UnbiasedTime::NowStatic()), 0.01);
  EXPECT_FALSE(UnbiasedTime::HasInstance());
  const auto clock = UnbiasedTime::Instance();
  game.Run(1);
  // The servers are 10 minutes behind the device, so the offset is 10 * 60 = 600 seconds.
  EXPECT_NEAR(clock->GetOffset(), 600, 0.1);
  EXPECT_NEAR(DeviceAhead(clock->UtcNow()), 600, 0.1);
  EXPECT_EQ(told, std::vector{UnbiasedTime::InternetStatus::Online});

  servers->SetAhead(TimeSpan::FromSeconds(-0.4));
  game.Run(121);
  EXPECT_NEAR(clock->GetOffset(), 0.4, 0.1);
  // An offset as small as 0.4 seconds is reported by GetOffset but not taken off the time.
  EXPECT_LT(DeviceAhead(clock->UtcNow()), 0.01);

  servers->SetAhead(DateTime(1980, 1, 1) - DateTime::UtcNow());  // nobody believes that
  game.Run(121);
  // A date in 1980 is dropped in favour of the device's own, yet the question counts as answered.
  EXPECT_EQ(clock->GetOffset(), 0);
  EXPECT_TRUE(clock->IsNetworkTimeUpdated());
}

TEST_F(NetworkTimeTest, WithoutThePoolThePluginCounts) {
  Service<WebServers>::Replace(MakeShared<NoPool>());
  plugin->offset = 100;
  const auto clock = UnbiasedTime::Instance();
  game.Run(1);
  // Empties the log, so that the failure found below comes from the new session.
  game.ReadLog();
  game.Pause();
  game.Resume();
  game.RunUntil([&] { return clock->IsOffline(); });
  EXPECT_NE(game.ReadLog().find("---Failed to update network time: "), std::string::npos);
  EXPECT_NEAR(DeviceAhead(clock->UtcNow()), 100, 0.01);
  EXPECT_EQ(plugin->Calls("SessionStart").size(), 1u);
  EXPECT_EQ(plugin->Calls("SessionEnd").size(), 1u);

  Service<WebServers>::Replace(servers);  // a lost connection that comes back asks at once
  // 103.5 differs from the plugin's 100, which tells whose answer was taken.
  servers->SetAhead(TimeSpan::FromSeconds(-103.5));
  Reachability::Set(NetworkKind::None);
  game.Run(0.6);
  EXPECT_NEAR(clock->GetOffset(), 103.5, 0.1);
}

}  // namespace
