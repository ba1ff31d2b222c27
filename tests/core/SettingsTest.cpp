/*
 * Follows the player's settings from their first use through storing, reading back and repair of
 * broken records. Changes live in memory until a pause or the end of the run writes them as one
 * JSON text under a single key. Name and country have setters that tell subscribers, and the
 * country can also come from the fetched location.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "core/ViewerData.h"
#include "core/device/QivIdentifiers.h"
#include "core/helpers/RandomNameUtil.h"
#include "core/net/QivLocationReader.h"
#include "core/storage/QivSetting.h"
#include "engine/storage/Preferences.h"

namespace {

class SettingsTest : public testing::Test {
 protected:
  // Asks for the instance anew each time, since a reference kept over Restart would belong to the
  // run before.
  static QivSetting::UserSetting& Settings() { return *QivSetting::Instance()->userSetting; }
  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(SettingsTest, StoredOnPauseAndQuit) {
  // Asking whether there are settings must not make them; the first use of Settings does that.
  EXPECT_FALSE(QivSetting::HasUserSetting());
  Settings().musicOn = false;
  EXPECT_TRUE(QivSetting::HasUserSetting());
  const int avatar = Settings().AvtaarId;
  EXPECT_TRUE(avatar >= 0 && avatar <= 4);
  game.Step();
  // A change alone writes nothing, even after a frame.
  EXPECT_FALSE(Preferences::Has("QivSetting"));
  game.Pause();
  // The whole text is compared because member names, odd spellings included, and their order are
  // the stored form; a renamed member would lose what players have. The avatar is drawn at random
  // and therefore put in from the value read above.
  EXPECT_EQ(Preferences::GetText("QivSetting"),
            R"({"animationOn":true,"musicOn":false,"soundOn":true,"notificationOn":true,"lifeNotificationOn":true,)"
            R"("spinNotificationOn":true,"bonusLevelNotificationOn":true,"animalOn":true,"recordingOn":false,)"
            R"("rewardedPreRoll":true,"rewardedPreRoll_preLevelBoost":true,"rewardedPreRoll_davaduzavBoost":true,)"
            R"("rewardedPreRoll_ingameBooost":true,"rewardedPreRoll_lantern":true,"rewardedVideo":true,)"
            R"("colorBlindMode":0,"tapToShoot":true,"AvtaarId":)" +
                std::to_string(avatar) + R"(,"AnimatedAvtaarId":100,"AvtaarName":"","AvtaarCountry":""})");
  game.Resume();
  // Changed after the pause has stored, so this value can survive only if the end of the run
  // stores as well.
  Settings().tapToShoot = false;
  game.Restart();
  EXPECT_FALSE(Settings().musicOn);
  EXPECT_FALSE(Settings().tapToShoot);
  EXPECT_EQ(Settings().AvtaarId, avatar);
}

TEST_F(SettingsTest, OldAndBrokenRecords) {
  // A member missing from an old record keeps its default: the first record has no soundOn, which
  // still reads true. A stored null is logged and replaced by defaults.
  const struct {
    const char* stored;
    bool music;
    const char* logged;
  } cases[] = {{R"({"musicOn":false})", false, ""}, {"null", true, "User Setting is null\n"}, {"", true, ""}};
  for (const auto& [stored, music, logged] : cases) {
    Preferences::SetText("QivSetting", stored);
    game.ReadLog();
    QivSetting::Instance()->Init();
    EXPECT_EQ(game.ReadLog(), logged);
    EXPECT_EQ(Settings().musicOn, music);
    EXPECT_TRUE(Settings().soundOn);
  }
  // A text where a flag belongs spoils the record: it is logged and the default comes back.
  Preferences::SetText("QivSetting", R"({"musicOn":"loud"})");
  QivSetting::Instance()->Init();
  EXPECT_NE(game.ReadLog(), "");
  EXPECT_TRUE(Settings().musicOn);
}

TEST_F(SettingsTest, NameAndFlag) {
  std::vector<std::string> told;
  QivSetting::OnAvtaarNameUpdate->Add([&](const std::string& name) { told.push_back("name " + name); });
  QivSetting::OnFlagUpdate->Add([&](const std::string& country) { told.push_back("flag " + country); });
  Settings().SetAvtaarName("Mia");
  Settings().SetAvtaarName("");
  EXPECT_EQ(Settings().GetAvtaarName(), "Mia");

  EXPECT_EQ(Settings().GetAvtaarCountry(), "USA");
  EXPECT_EQ(Settings().AvtaarCountry, "");
  QivIdentifiers::Instance()->Initialize();
  EXPECT_EQ(Settings().GetAvtaarCountry(), "USA");
  EXPECT_EQ(Settings().AvtaarCountry, "");
  QivLocationReader::Instance()->LocationFetched(MakeShared<ViewerData>(ViewerData{"DE", "Germany", false}));
  // The location gives two letters, DE, and the settings keep the three letter code.
  EXPECT_EQ(Settings().GetAvtaarCountry(), "DEU");
  EXPECT_EQ(Settings().AvtaarCountry, "DEU");
  Settings().SetAvtaarCountry("FRA");
  Settings().SetAvtaarCountry("");
  EXPECT_EQ(Settings().GetAvtaarCountry(), "FRA");
  // No "flag DEU" is among these: a country taken from the location is stored without telling
  // anybody.
  EXPECT_EQ(told, (std::vector<std::string>{"name Mia", "name Mia", "flag FRA", "flag "}));
}

TEST(PlayerNameTest, IsMadeOnce) {
  Driver game({.firstScene = 2});
  auto& settings = *QivSetting::Instance()->userSetting;
  const std::string name = settings.GetAvtaarName();
  EXPECT_TRUE(name.size() >= 5 && name.size() <= 8) << name;
  EXPECT_EQ(settings.GetAvtaarName(), name);
  // Names are random, so one draw would prove little about the upper limit of 8.
  for (int i = 0; i < 1000; i++) EXPECT_LE(RandomNameUtil::GetRandomName().size(), 8u);
}

}  // namespace
