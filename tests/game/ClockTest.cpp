/*
 * Checks how the game tells the time and what it remembers when it ends abruptly. Each test drives
 * a whole game against local web servers whose clocks, delays and failures it sets, some of them
 * in the prepare step before the game starts. Afterwards it asks the clock, the settings or the
 * event timers for their state.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "Driver.h"
#include "core/Constants.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Time.h"
#include "services/web/LocalWebServers.h"

namespace {

double PlayToTheTitle(Driver& game) {
  game.RunUntil([] { return Constants::Levels::IsMenu(); });
  return Time::Real();
}

TEST(ClockTest, MovingTheDeviceForwardGainsNothing) {
  Driver game;
  PlayToTheTitle(game);
  EXPECT_TRUE(QivUnbiasedTime::IsNetworkTimeUpdated());
  const DateTime before = QivUnbiasedTime::UtcNow();
  game.Pause();
  game.MoveDate(TimeSpan::FromHours(1));
  // The servers are put an hour behind the device, which cancels its jump: they go on telling the
  // time from before the pause.
  Service<WebServers>::As<LocalWebServers>()->SetAhead(TimeSpan::FromHours(-1));
  game.Resume();
  game.Step(2);
  EXPECT_NEAR((QivUnbiasedTime::UtcNow() - before).TotalSeconds(), 0, 1.1);
}

// Where the sites fail, the router that answers in the pool's place may have no idea of the time either.
TEST(ClockTest, AServerThatHasLostTheTimeConfirmsNoDate) {
  for (const bool isLost : {false, true}) {
    Driver game({.prepare = [isLost] {
      const auto world = Service<WebServers>::As<LocalWebServers>();
      world->SetSiteDelay(-1);
      if (isLost) world->LoseTimePool();
    }});
    PlayToTheTitle(game);
    game.Run(15);
    EXPECT_EQ(QivUnbiasedTime::IsDateConfirmed(), !isLost);
  }
}

TEST(ClockTest, TheStartWaitsForNoServer) {
  const auto start = [](bool answers) {
    Driver game({.prepare = [answers] {
      auto& server = Service<WebServers>::As<LocalWebServers>()->server;
      if (!answers) server.Serve("/", {.delay = 1000});
      // Both the main server and all five time sites are slowed, since a single quick one could
      // hide a wait for the others.
      for (int site = 1; site <= 5 && !answers; site++) {
        server.Serve("/time" + std::to_string(site), {.delay = 1000});
      }
    }});
    return PlayToTheTitle(game);
  };
  // The moments of reaching the title are compared exactly, so even a short wait for an answer
  // would show.
  EXPECT_EQ(start(true), start(false));
}

TEST(ClockTest, AKilledGameKnowsItsTimersAndSettings) {
  const TestFolder left;
  {
    const TestFolder device;
    Driver game({.data = device.Path()});
    PlayToTheTitle(game);
    QivSetting::Instance()->userSetting->musicOn = false;
    QivEventManager::Instance()->ResetRegisterEventHours("gift", 24);
    game.Pause();
    // Copied while the game is still alive, so nothing that it writes on its way out can reach the
    // copy.
    std::filesystem::copy(device.Path(), left.Path(), std::filesystem::copy_options::recursive);
  }
  Driver game({.data = left.Path()});
  PlayToTheTitle(game);
  EXPECT_FALSE(QivSetting::Instance()->userSetting->musicOn);
  EXPECT_FALSE(QivEventManager::Instance()->IsReady("gift", true));

  // With saving off and the preferences wiped, neither the pause nor the restart may write the
  // settings back. The music is therefore on again, though it was off in the copied data.
  QivSingletonBase::CanSave = false;
  Preferences::Wipe();
  QivEventManager::Instance()->NowEvent("gift");
  game.Pause();
  game.Restart();
  EXPECT_FALSE(Preferences::Has("QivSetting"));
  PlayToTheTitle(game);
  EXPECT_TRUE(QivSetting::Instance()->userSetting->musicOn);
  EXPECT_FALSE(QivEventManager::Instance()->Validate("gift"));
}

}  // namespace
