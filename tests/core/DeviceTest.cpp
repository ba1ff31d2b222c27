/*
 * Checks what the game learns about its device and surroundings: identifiers, system version,
 * country, address, memory warnings and the first start. The tests replace the outside world with
 * local services for the phone, web servers and events, then drive time through the Driver. Run()
 * lets waiting work proceed, MoveDate() shifts the clock, and Restart() shows which values were
 * stored.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/QivFire.h"
#include "core/QivLibSetting.h"
#include "core/ViewerData.h"
#include "core/device/LoginManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/device/QivLowMemoryTrigger.h"
#include "core/device/QivPlatformUtility.h"
#include "core/net/QivIpReader.h"
#include "core/net/QivLocationReader.h"
#include "engine/app/Platform.h"
#include "engine/storage/Preferences.h"
#include "services/analytics/LocalEventCollector.h"
#include "services/phone/LocalPhone.h"
#include "services/web/LocalWebServers.h"

namespace {

class DeviceTest : public testing::Test {
 protected:
  static Ref<QivIdentifiers> Ids() { return QivIdentifiers::Instance(); }
  static Shared<LocalPhone> ThePhone() { return Service<Phone>::As<LocalPhone>(); }

  Driver game{{.content = "tests/engine/data", .prepare = &StandIn::AnswerAtOnce}};
};

TEST_F(DeviceTest, TheAdvertisingIdWaitsForTheQuestionAboutNotifications) {
  ThePhone()->advertising.id = "38400000-8cf0-11bd-b23e-10b96e40000d";
  Ids()->Initialize();
  // The second call must not start a second request; the phone is asked once in the end.
  Ids()->Initialize();
  const std::string fallback = Ids()->QivAdvertiserId();
  EXPECT_EQ(fallback, "Androi:" + ThePhone()->AndroidId());
  // Ten seconds bring no advertising id, because the question about notifications hasn't been
  // shown. Until then QivAdvertiserId() falls back to the Android id with its own prefix.
  game.Run(10);
  EXPECT_FALSE(Ids()->HasAdvId());
  QivIdentifiers::SetNotificationPermissionShown(true);
  // The wait starts anew once the question is shown: nothing is asked after 1.9 s, and one call
  // has been made by 3.1 s.
  game.Run(1.9);
  EXPECT_EQ(ThePhone()->Calls().size(), 0u);
  game.Run(1.2);
  EXPECT_EQ(ThePhone()->Calls().size(), 1u);
  EXPECT_EQ(Ids()->QivAdvertiserId(), ThePhone()->advertising.id);
  EXPECT_EQ(Ids()->GetIdentifier(), "Advert:" + ThePhone()->advertising.id);
}

TEST_F(DeviceTest, DevicesWithoutAnAdvertisingId) {
  const auto answer = [&](auto prepare) {
    // Each device needs a fresh start, and the phone is prepared before Initialize() so that the
    // changed answer is the one found.
    game.Restart();
    prepare(*ThePhone());
    QivIdentifiers::SetNotificationPermissionShown(true);
    Ids()->Initialize();
    game.Run(2.1);
    // HasAdvId() tells that the search is over, not that a usable id came. HasValidAdvId() makes
    // that difference, and the Android id stands in.
    EXPECT_TRUE(Ids()->HasAdvId());
    EXPECT_FALSE(Ids()->HasValidAdvId());
    EXPECT_EQ(Ids()->QivAdvertiserId(), "Androi:" + ThePhone()->AndroidId());
  };
  answer([](LocalPhone& phone) { phone.knowsAdvertisingIds = false; });
  answer([](LocalPhone& phone) { phone.advertising.error = "no services"; });
  answer([](LocalPhone& phone) { phone.advertising.id = QivIdentifiers::DUMMY_ADV_ID; });
}

TEST_F(DeviceTest, TheIdentityStays) {
  const std::string device = QivIdentifiers::DeviceId();
  EXPECT_FALSE(device.empty());
  EXPECT_EQ(Ids()->GetIdentifier(), "Device:" + device);  // the Android id was not read yet
  // The device id has to outlast the loss of the preferences, so it can't depend on them alone.
  Preferences::DeleteAll();
  game.Restart();
  EXPECT_EQ(QivIdentifiers::DeviceId(), device);
}

TEST_F(DeviceTest, PlatformAndVersions) {
  // Android takes the API number and needs the full form of the text: "API-33" alone gives 0, as
  // does a text without it. iOS takes the major version, so 16.4.1 gives 16. The editor gives 0
  // even where an API number is present.
  const struct {
    PlatformKind kind;
    const char* text;
    int version;
  } cases[] = {{PlatformKind::Android, "Android OS 13 / API-33 (TP1A.220624)", 33},
               {PlatformKind::Android, "Android OS 13", 0},
               {PlatformKind::Android, "API-33", 0},
               {PlatformKind::Ios, "iPhone OS 16.4.1", 16},
               {PlatformKind::Ios, "iOS 9", 9},
               {PlatformKind::Ios, "", 0},
               {PlatformKind::Editor, "Linux API-33", 0}};
  for (const auto& [kind, text, version] : cases) {
    Platform::Profile().kind = kind;
    Platform::Profile().operatingSystem = text;
    EXPECT_EQ(QivIdentifiers::GetOsVersion(), version) << text;
  }
  Platform::Profile().operatingSystem = "iPhone OS 16.4.1";
  // Unlike GetOsVersion(), this keeps the minor version and drops the rest: 16.4.1 becomes 16.4.
  EXPECT_EQ(QivIdentifiers::GetIosVersion(), 16.4f);

  Platform::Profile().kind = PlatformKind::Android;
  EXPECT_EQ(QivIdentifiers::Platform(), "Android");
  QivLibSetting::setAndroidPlatform(QivLibSetting::AndroidPlatform::AMAZON);
  EXPECT_EQ(QivIdentifiers::Platform(), "Amazon");
  QivLibSetting::setAmazonUnderground(true);
  EXPECT_EQ(QivIdentifiers::Platform(), "AmazonUnderground");
  // The two Amazon settings are still on here, and iOS has to ignore them.
  Platform::Profile().kind = PlatformKind::Ios;
  EXPECT_EQ(QivIdentifiers::Platform(), "IPhonePlayer");
}

TEST_F(DeviceTest, FindsOtherApps) {
  ThePhone()->packages = {"com.other.game"};
  EXPECT_TRUE(QivPlatformUtility::IsPackageInstalled("com.other.game"));
  // Reading the log also empties it, so the next text read starts with the line about the unknown
  // package.
  game.ReadLog();
  EXPECT_FALSE(QivPlatformUtility::IsPackageInstalled("com.unknown"));
  EXPECT_TRUE(game.ReadLog().starts_with("Package com.unknown is not installed: "));
}

TEST_F(DeviceTest, TheCountryComesFromTheBackend) {
  int updates = 0;
  QivLocationReader::Instance();
  Ids()->Initialize();
  EXPECT_EQ(Ids()->UserLocale->CountryCode, "USA");
  QivLocationReader::OnCountryUpdate->Add([&] { updates++; });
  // A failed lookup arrives as null. It must neither tell the listeners nor change the country.
  QivLocationReader::Instance()->LocationFetched(nullptr);
  EXPECT_EQ(updates, 0);
  QivLocationReader::Instance()->LocationFetched(MakeShared<ViewerData>(ViewerData{"DE", "Germany", false}));
  EXPECT_EQ(updates, 1);
  // The backend sends two letters and the locale keeps three, so DE becomes DEU. The language
  // stays as it was.
  EXPECT_EQ(Ids()->UserLocale->CountryCode, "DEU");
  EXPECT_EQ(Ids()->UserLocale->LanguageCode, "EN");
  game.Restart();
  EXPECT_EQ(QivLocationReader::Instance()->CountryName(), "Germany");
}

TEST_F(DeviceTest, TheAddressIsLookedUpOnceInAWhile) {
  auto& server = Service<WebServers>::As<LocalWebServers>()->server;
  const auto answer = [&](const char* body, int status = 200) {
    server.AnswerNext("/location/json", {.status = status, .body = body});
  };
  const auto asked = [&] { return server.Requests().size(); };
  // Coming back to the game prompts another lookup if one is due; 5.1 s leave time for it to be
  // sent and answered.
  const auto resume = [&] {
    game.Pause();
    game.Resume();
    game.Run(5.1);
  };
  answer("", 503);
  const auto reader = QivIpReader::Instance();
  // The first lookup waits about ten seconds after the reader is made: none at 9.9 s, one at 10.1
  // s.
  game.Run(9.9);
  EXPECT_EQ(asked(), 0u);
  game.Run(0.2);
  EXPECT_EQ(asked(), 1u);
  // After the 503 the next return asks again at once. This answer succeeds but has an empty
  // country code, so its country name isn't taken over. It still counts as an answer, and the
  // return after it sends nothing.
  answer(R"({"country_name":"Nowhere","country_code":"","region_name":"x","other":1})");
  resume();
  EXPECT_EQ(asked(), 2u);
  EXPECT_EQ(reader->CountryName(), "");
  resume();
  EXPECT_EQ(asked(), 2u);  // an hour later
  // The 1.1 hours exceed the pause between lookups, so the following return asks a third time.
  game.MoveDate(TimeSpan::FromHours(1.1));
  answer(R"({"country_name":"Japan","country_code":"JP","region_name":"Kyoto"})");
  resume();
  EXPECT_EQ(reader->CountryCodeISO2() + reader->CountryName() + reader->RegionName(), "JPJapanKyoto");
}

TEST_F(DeviceTest, LowMemoryIsToldOnceInTenMinutes) {
  QivFire::IsAvailable = true;
  QivFire::isInitialized = true;
  const auto trigger = QivLowMemoryTrigger::Instance();
  int told = 0;
  QivLowMemoryTrigger::OnLowMemoryEvent->Add([&] { told++; });
  // Before the first warning there is no gap to measure, which -1 stands for.
  EXPECT_EQ(trigger->GetGapSeconds(), -1);
  // The gap runs from the latest warning, told or not. The 599 s therefore don't add to the 30 s
  // before them, and 601 s are the first gap above 600. The very first warning isn't told either.
  const int expected[][2] = {{0, 0}, {30, 0}, {599, 0}, {601, 1}, {10, 1}};  // seconds since the last one, told so far
  for (const auto& [seconds, count] : expected) {
    game.MoveDate(TimeSpan::FromSeconds(seconds));
    // This is asked before the new warning, which restarts the gap. So it holds after 601 s and no
    // longer 10 s after that.
    EXPECT_EQ(QivLowMemoryTrigger::IsLowEndDevice(), seconds > 600);
    App::LowMemory();
    EXPECT_EQ(told, count) << seconds;
  }
  const auto events = Service<EventCollector>::As<LocalEventCollector>()->Calls("LogEvent");
  ASSERT_EQ(events.size(), 1u);
  EXPECT_EQ(events[0].arguments.at(0), Json("LowMemory"));
  // Little memory is enough by itself, whatever the gap since the last warning.
  Platform::Profile().memoryMegabytes = 1024;
  EXPECT_TRUE(QivLowMemoryTrigger::IsLowEndDevice());
}

TEST_F(DeviceTest, TheFirstStartIsRemembered) {
  const DateTime installed = LoginManager::Instance()->GameInstallTime();
  EXPECT_LT((DateTime::UtcNow() - installed).TotalSeconds(), 1);
  game.MoveDate(TimeSpan::FromDays(3));
  // The time of the first start is stored, so a start three days later must not replace it.
  game.Restart();
  EXPECT_EQ(LoginManager::Instance()->GameInstallTime(), installed);
  EXPECT_EQ(LoginManager::Instance()->NumberOfDeadUserGiftsGiven(), 0);
}

}  // namespace
