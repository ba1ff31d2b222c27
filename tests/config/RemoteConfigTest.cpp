/*
 * Checks how fetched remote values replace the built-in ones, and what remains when a fetch fails.
 * Answer() sets what the local server replies, Fetch() initializes the manager and steps the app
 * until the reply has been worked in, and the getters of QivFireConfig then show the outcome.
 * Values are kept in the data folder, so a test plays the next launch by quitting and calling
 * Start() again. The reply has to be set anew after that.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "config/QivFireConfig.h"
#include "config/QivFireConfigManager.h"
#include "config/UnlockManager.h"
#include "core/QivFire.h"
#include "core/QivMainThreadDispatcher.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/culture/DeviceClock.h"
#include "services/config/LocalRemoteConfig.h"
#include "services/web/LocalWebServers.h"

namespace {

class RemoteConfigTest : public testing::Test {
 protected:
  RemoteConfigTest() { Start(); }
  ~RemoteConfigTest() override { App::Quit(); }

  // Marks QivFire as available and initialized by hand, since a fetch depends on it; the last
  // check of the hour test shows what happens without.
  void Start() {
    App::Start({.dataFolder = folder.Path(), .handDriven = true});
    QivMainThreadDispatcher::Instance();
    *QivFire::IsAvailable = true;
    *QivFire::isInitialized = true;
  }
  void Answer(LocalReply reply) {
    Service<WebServers>::As<LocalWebServers>()->server.Serve(std::string("/data") + LocalRemoteConfig::PATH, reply);
  }
  // The app is driven by hand, so a fetch makes progress only in these steps.
  void Run(int steps = 60) {
    for (int i = 0; i < steps; i++) App::Step();
  }
  void Fetch() {
    QivFireConfigManager::Instance()->Initialize();
    Run();
  }
  // Counts the calls to the service since the app was last started.
  size_t Fetches() { return Service<RemoteConfig>::As<LocalRemoteConfig>()->Calls("Fetch").size(); }
  static bool HasLogged(const std::string& text) {
    const auto lines = Log::Lines();
    return std::any_of(lines.begin(), lines.end(),
                       [&](const Log::Line& line) { return line.text.find(text) != std::string::npos; });
  }

  TestFolder folder;
};

TEST_F(RemoteConfigTest, ValuesArriveAndOutliveTheGameButNotTheDevice) {
  Answer(
      {.body =
           R"({"ad_level": 30, "quest_unlock_level": 4, "enable_tourney": false, "royaltypass_trail_text": "Free!"})"});
  int updates = 0;
  QivFireConfigManager::ConfigUpdated->Add([&] { updates++; });
  // The built-in value, before anything has been fetched.
  EXPECT_EQ(QivFireConfig::AD_LEVEL(), 11);
  Fetch();
  EXPECT_EQ(updates, 1);
  EXPECT_EQ(QivFireConfig::AD_LEVEL(), 30);
  EXPECT_EQ(UnlockManager::QUEST_UNLOCK_LEVEL(), 4);
  EXPECT_FALSE(QivFireConfig::ENABLE_TOURNEY());
  EXPECT_EQ(QivFireConfig::ROYALTYPASS_TRAIL_TEXT(), "Free!");
  // The answer doesn't mention this one, so it keeps its built-in value.
  EXPECT_EQ(QivFireConfig::AD_GAP(), 100);

  App::Quit();
  Start();
  // With a failing server, the 30 below can only come from the folder.
  Answer({.status = 500});
  Fetch();
  EXPECT_EQ(QivFireConfig::AD_LEVEL(), 30);

  App::Quit();
  // An empty folder stands for a new device. It is removed while no app is running, so nothing
  // writes to it in between.
  std::filesystem::remove_all(folder.Path());
  Start();
  Answer({.status = 500});
  Fetch();
  EXPECT_EQ(QivFireConfig::AD_LEVEL(), 11);
}

TEST_F(RemoteConfigTest, OnlyWhatReadsAsItsKindReplacesABuiltInValue) {
  // Text is accepted where it reads as the wanted kind: "70" as a number and "TRUE" as a switch.
  // "None", "soon", "maybe" and the empty text don't, so the built-in values stay. 4294967303 is
  // 2^32 + 7, which leaves 7.
  Answer({.body = R"({"ad_level": "None", "cross_level": "", "quest_unlock_level": "soon", "enable_tourney": "maybe",
                      "ad_gap": "70", "show_mail_login": "TRUE", "push_notification_level": 4294967303,
                      "enable_any_ads": false, "new_set_levels_v3": true, "can_show_locked_btn": true})"});
  Fetch();
  EXPECT_EQ(QivFireConfig::AD_LEVEL(), 11);
  EXPECT_EQ(QivFireConfig::CROSS_LEVEL(), 12);
  EXPECT_EQ(QivFireConfig::QUEST_UNLOCK_LEVEL(), 9);
  EXPECT_TRUE(QivFireConfig::ENABLE_TOURNEY());
  EXPECT_EQ(QivFireConfig::AD_GAP(), 70);
  EXPECT_TRUE(QivFireConfig::SHOW_MAIL_LOGIN());
  EXPECT_TRUE(QivFireConfig::ENABLE_MAIL_LOGIN());
  EXPECT_EQ(QivFireConfig::PUSH_NOTIFICATION_LEVEL(), 7);  // its low 32 bits
  // The one switch for any ads turns off both kinds.
  EXPECT_FALSE(QivFireConfig::ENABLE_INTERSTITIAL_ADS());
  EXPECT_FALSE(QivFireConfig::ENABLE_REWARD_VIDEO_ADS());
  // These two have no built-in value.
  EXPECT_FALSE(QivFireConfig::NEW_SET_LEVELS());
  EXPECT_FALSE(QivFireConfig::CAN_SHOW_LOCKED_BUTTON());
}

TEST_F(RemoteConfigTest, ABrokenAnswerChangesNothingAndIsLogged) {
  // A good fetch first, so that the kept 30 can be told from the built-in 11.
  Answer({.body = R"({"ad_level": 30})"});
  Fetch();
  const struct {
    LocalReply reply;
    RemoteConfig::End end;
    const char* logged;
  } cases[] = {
      {{.status = 404}, RemoteConfig::End::Completed, "Fetch failed for unknown reason"},
      {{.body = "<html>"}, RemoteConfig::End::Completed, "Fetch encountered an error."},
      {{.body = "[]"}, RemoteConfig::End::Completed, "Fetch encountered an error."},
      {{.breaksOff = true}, RemoteConfig::End::Completed, "Fetch encountered an error."},
      {{.status = 429}, RemoteConfig::End::Completed, "Fetch throttled until 1/1/2024 1:00:"},
      {{.body = R"({"ad_level": 5})"}, RemoteConfig::End::Canceled, "Fetch canceled."},
  };
  for (const auto& [reply, end, logged] : cases) {
    SCOPED_TRACE(logged);
    Log::Clear();
    Answer(reply);
    // With Completed the fetch takes its course and the reply decides. With Canceled it ends
    // early, so even the sound answer with 5 must not get through.
    Service<RemoteConfig>::As<LocalRemoteConfig>()->breaksOff = {end, "no"};
    // Called directly, because Fetch() has already initialized the manager.
    QivFireConfigManager::Instance()->FetchDataAsync();
    Run();
    EXPECT_TRUE(HasLogged(logged));
    // The values in use are logged after a failure too.
    EXPECT_TRUE(HasLogged("REWARDED_AD_LEVEL=15 ,"));
    EXPECT_EQ(QivFireConfig::AD_LEVEL(), 30);
  }
}

TEST_F(RemoteConfigTest, FetchesAgainWhenThePlayerComesBackAfterAnHour) {
  Answer({.body = "{}"});
  Fetch();
  const struct {
    int minutesAway;
    size_t fetches;
  } cases[] = {{30, 1}, {31, 2}, {59, 2}, {2, 3}};
  // The hour counts from the last fetch, not from the start of the pause: 30 minutes are too few,
  // 31 more make 61 and bring the second fetch. The count begins again there, so 59 do nothing and
  // 2 more bring the third.
  for (const auto& [minutes, fetches] : cases) {
    App::Pause();
    DeviceClock::Move(TimeSpan::FromMinutes(minutes));
    App::Resume();
    Run();
    EXPECT_EQ(Fetches(), fetches) << minutes;
  }
  *QivFire::isInitialized = false;
  App::Pause();
  // Long enough to be due, so only the missing initialization can hold the fetch back.
  DeviceClock::Move(TimeSpan::FromHours(9));
  App::Resume();
  EXPECT_EQ(Fetches(), 3u);
}

TEST_F(RemoteConfigTest, ADeviceWithoutTheServiceKeepsTheBuiltInValues) {
  // Removed before the first fetch, so both the manager and the caching of all values have to do
  // without it.
  Service<RemoteConfig>::Replace(nullptr);
  Fetch();
  QivFireConfig::PreCacheAllValues();
  Run();
  EXPECT_EQ(QivFireConfig::AD_LEVEL(), 11);
  // Has to be changed along with the list of built-in values.
  EXPECT_EQ(QivFireConfig::defaultConfigValues().Count(), 91);
}

}  // namespace
