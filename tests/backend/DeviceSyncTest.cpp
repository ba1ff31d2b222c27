/*
 * Follows the device sync from the request the game sends to the settings it keeps. The fixture
 * runs the app by hand, 60 steps to a second, so time passes just as a test says; a sync comes
 * about ten seconds after the start or when the game is resumed. Tests place an answer with
 * AnswerNext before the sync is due, then look at the recorded requests, the config and the
 * preferences. The last test skips the game and asks LocalBackend directly, as two different
 * users.
 */
#include <gtest/gtest.h>

#include "TestFolder.h"
#include "backend/QivasAPI.h"
#include "backend/QivasAPIAuth.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "config/AppConfig.h"
#include "core/device/QivIdentifiers.h"
#include "core/time/QivEventManager.h"
#include "engine/app/App.h"
#include "engine/culture/DeviceClock.h"
#include "monetization/ads/AdvManager.h"
#include "services/backend/LocalBackend.h"
#include "social/account/QivFireAuthManager.h"

namespace {

constexpr const char* PATH = "/UserDeviceSyncAPI/";

class DeviceSyncTest : public testing::Test {
 protected:
  DeviceSyncTest() { Start(); }
  // The body of a destructor runs before the members go, so the folder still exists while the app
  // quits.
  ~DeviceSyncTest() override { App::Quit(); }

  // Also called after App::Quit to begin again on the same folder. The manager is fetched anew
  // each time, since the old reference belongs to the app that has ended.
  void Start() {
    App::Start(App::WithContent({.dataFolder = folder.Path(), .handDriven = true}));
    QivIdentifiers::SetNotificationPermissionShown(true);  // else the device keeps its advertising id to itself
    manager = QivasAPIUserDeviceManager::Instance();
    QivasAPI::Instance();
    QivFireAuthManager::Instance();
  }
  LocalServer& Server() { return Service<Backend>::As<LocalBackend>()->server; }
  void Run(double seconds) {
    for (int i = 0; i < seconds * 60; i++) App::Step();
  }
  // Away for so long, then back in the game.
  void ComeBack(double hours) {
    // The clock moves while the game is paused, so the resume sees the whole absence at once. With
    // 0 hours this is a bare pause and resume. The half second afterwards leaves time for a
    // request and its answer.
    App::Pause();
    DeviceClock::Move(TimeSpan::FromHours(hours));
    App::Resume();
    Run(0.5);
  }
  Json LastRequest() { return Json::Parse(Server().Requests().back().body); }

  TestFolder folder;
  Ref<QivasAPIUserDeviceManager> manager;
};

TEST_F(DeviceSyncTest, TheServersSettingsArriveAndOutliveTheGameButNotTheDevice) {
  Server().AnswerNext(PATH, {.body = R"({"Status": 0, "GameConfig": {"IsTester": true, "setting": {"Adjust": 1.5}},
                                         "MyPurchase": {"TierValue": 7.5}})"});
  int updates = 0;
  ConfigDownloader::ConfigUpdated->Add([&] { updates++; });
  // Nothing is sent after 9.5 seconds, but at 10.5 the answer has already taken effect.
  Run(9.5);
  EXPECT_TRUE(Server().Requests().empty());
  EXPECT_FALSE(ConfigDownloader::Instance()->config()->IsTester);
  Run(1);
  EXPECT_EQ(updates, 1);
  EXPECT_TRUE(ConfigDownloader::IsTester());
  EXPECT_EQ(AppConfig::GetWebMultiplier(), 1.5f);
  EXPECT_EQ(AdvManager::GlobalTierValue(), 7.5f);

  App::Quit();
  Start();
  // Read before a single step has run, so the value can only come from what was stored.
  EXPECT_TRUE(ConfigDownloader::Instance()->config()->IsTester);
  Run(11);
  EXPECT_TRUE(Server().Requests().empty());  // they are fresh enough

  App::Quit();
  // Deleted between Quit and Start, while no game is using the folder. The next game then begins
  // like a new device, without the tester's flag.
  std::filesystem::remove_all(folder.Path());
  Start();
  EXPECT_FALSE(ConfigDownloader::Instance()->config()->IsTester);
}

TEST_F(DeviceSyncTest, AnEarlyResumeSyncsAndTheAnswerIsStoredAtOnce) {
  Run(1);
  // Only 3.5 seconds pass in this test, so the request is due to the resume and not to the ten
  // seconds after the start.
  ComeBack(0);
  Run(2);
  EXPECT_EQ(Server().Requests().size(), 1u);
  EXPECT_TRUE(Preferences::Has(QivasAPIUserDeviceManager::PP_KEY_LAST_GAME));
  const Json device = Json::Parse(Preferences::GetText(QivasAPIUserDeviceManager::PP_KEY_LAST_SAVE_DEVICE));
  // The member must be there and hold null; a missing one would fail here before it is looked
  // into.
  ASSERT_TRUE(device.Find("FbId"));
  EXPECT_TRUE(device.Find("FbId")->IsNull());
}

TEST_F(DeviceSyncTest, OnlyWhatIsNewGoesToTheBackend) {
  Run(10.5);
  const Json first = LastRequest();
  EXPECT_TRUE(first.Find("OpGetDevice")->AsBool());
  EXPECT_EQ(first.Find("ToSaveDevice")->Find("DeviceId")->AsText(), QivIdentifiers::DeviceId());
  // After 11 hours the data still counts as fresh; 2 more make 13, and the next resume asks again.
  ComeBack(11);
  EXPECT_EQ(Server().Requests().size(), 1u);
  // Makes the last known device differ from the real one in one more member, so that SysLang has
  // to be sent.
  manager->lastFetchDevice->SysLang = "Klingon";
  ComeBack(2);
  ASSERT_EQ(Server().Requests().size(), 2u);
  const Json second = LastRequest();
  std::string sent;
  // DeviceId went with the first request and hasn't changed, so it is missing from this list.
  for (const auto& [member, value] : second.Find("ToSaveDevice")->Entries()) sent += member + " ";
  EXPECT_EQ(sent, "AdvId GameId SysLang Country CountryName Tier ");  // the first answer has told the country
  EXPECT_FALSE(second.Find("OpGetPurchase")->AsBool());
}

TEST_F(DeviceSyncTest, ABrokenAnswerChangesNothingAndIsAskedForAgain) {
  // In turn: a failed HTTP status around a good body, a refusing Status, an error message beside
  // Status 0, one member of the wrong type, no JSON, an empty body and a broken connection. The
  // wrong whiteList must cost the valid IsTester beside it too, since an answer is taken whole or
  // not at all.
  const LocalReply broken[] = {
      {.status = 500, .body = R"({"Status": 0, "GameConfig": {"IsTester": true}})"},
      {.body = R"({"Status": 1, "GameConfig": {"IsTester": true}})"},
      {.body = R"({"Status": 0, "ErrorMessage": "busy", "GameConfig": {"IsTester": true}})"},
      {.body = R"({"Status": 0, "GameConfig": {"IsTester": true, "whiteList": 5}})"},
      {.body = "<html>"},
      {.body = ""},
      {.breaksOff = true},
  };
  Run(10.5);
  for (const LocalReply& reply : broken) {
    const size_t before = Server().Requests().size();
    Server().AnswerNext(PATH, reply);
    // Makes the sync due although no time has passed. That the event is still ready after the
    // answer shows that a failed fetch doesn't count as done.
    QivEventManager::Instance()->NowEvent(QivasAPIUserDeviceManager::EVENT_LAST_FETCH_GAME);
    ComeBack(0);
    EXPECT_EQ(Server().Requests().size(), before + 1);
    EXPECT_FALSE(ConfigDownloader::IsTester()) << reply.body;
    EXPECT_TRUE(QivEventManager::Instance()->IsReady(QivasAPIUserDeviceManager::EVENT_LAST_FETCH_GAME, false));
  }
}

TEST_F(DeviceSyncTest, EveryRequestProvesThatItComesFromTheGame) {
  Run(10.5);
  const LocalRequest request = Server().Requests().back();
  EXPECT_EQ(request.method, "POST");
  EXPECT_EQ(request.Header("Content-Type"), "application/json; charset=utf-8");
  EXPECT_EQ(request.Header("bubbleid"), "1");
  // If the header couldn't be decrypted, the "{}" given here would come back and the list of
  // members would be empty.
  const Json token = Json::Parse(QivasCrypter::Decrypt(request.Header("bubble"), "{}"));
  std::string members;
  for (const auto& [name, value] : token.Entries()) members += name + " ";
  EXPECT_EQ(members, "HandlerId GameId SecretKey Client Package NowUtcISO Platform QivAdvId UserId ");
  // The game's clock starts at noon, and the sync comes ten seconds later.
  EXPECT_EQ(token.Find("NowUtcISO")->AsText(), "2024-01-01T12:00:10");
  const std::string secret = token.Find("SecretKey")->AsText();
  // A very short secret could turn up in a log line by chance, which would spoil the search below.
  EXPECT_GT(secret.size(), 8u);
  for (const auto& line : Log::Lines()) EXPECT_EQ(line.text.find(secret), std::string::npos) << line.text;
  EXPECT_EQ(QivasCrypter::Decrypt("no Base64!", "none"), "none");
  EXPECT_EQ(QivasAPI::Masked(R"({"a":[{"fbEmail":"me@home","b":1}]})"), R"({"a":[{"fbEmail":"***","b":1}]})");
}

TEST_F(DeviceSyncTest, WhoNamesAnothersDeviceIsToldNothingPrivate) {
  // Each call names the same phone, and the backend keeps what it was told, so the order of the
  // questions below matters. PATH + 1 skips the leading slash, which the server's path has and
  // Answer's doesn't.
  const auto ask = [](const char* who, const char* news) {
    const Json body = Json::Members{{"AdvId", "a phone"}, {"OpGetDevice", true}, {"ToSaveDevice", Json::Parse(news)}};
    return LocalBackend::Answer(PATH + 1, who, body).Find("MyDevice")->ToText();
  };
  const std::string all = R"({"Country":"NO","FbEmail":"me@home","FirebasePushToken":"push","GoogName":"Ada"})";
  EXPECT_EQ(ask("ada", all.c_str()), all);
  EXPECT_EQ(ask("ada", "null"), all);
  // Ben didn't save this device and gets the country alone; Ada's next question shows that his
  // asking has taken nothing from her.
  EXPECT_EQ(ask("ben", "null"), R"({"Country":"NO"})");
  EXPECT_EQ(ask("ada", "null"), all);
  EXPECT_EQ(ask("ben", R"({"Country":"DK"})"), R"({"Country":"DK"})");
  EXPECT_EQ(ask("ben", "null"), R"({"Country":"DK"})");
}

}  // namespace
