/*
 * Checks the record of settings that the server sends: reading it from JSON, the defaults for what
 * is missing, and the built-in record used before an answer. Two of the tests change the record
 * held by ConfigDownloader in place, so each test starts and quits its own app to begin with a new
 * one.
 */
#include <gtest/gtest.h>

#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "core/device/QivIdentifiers.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"

namespace {

using Config = ConfigDownloader::Config;

class ServerConfigTest : public testing::Test {
 protected:
  void SetUp() override { App::Start({.handDriven = true}); }
  void TearDown() override { App::Quit(); }
};

TEST_F(ServerConfigTest, WhatTheServerLeavesOutKeepsItsDefault) {
  const auto config = QivJsonConvert::Deserialize<Shared<Config>>(
      R"({"IsTester": true, "setting": {"Adjust": 0.2, "MinGapAdLocation": 7}, "adPrecisionMap": {"in": 5, "us": 3},
          "LevelMapFix": {"12": 40}, "toAward": [{"Id": "a", "AwardCoins": 50}], "toPromote": [{"codeName": "Farm"}]})");
  ASSERT_TRUE(config);
  EXPECT_TRUE(config->IsTester);
  EXPECT_EQ(config->setting->Adjust, 0.2f);
  // 7 was sent but 18 comes out, so the getter doesn't hand on the raw number.
  EXPECT_EQ(config->setting->MinGapAdLocation(), 18);
  EXPECT_EQ(config->setting->AdLevelMenu, 100);
  // JSON keys are text; "12" has to become the number 12.
  EXPECT_EQ(config->LevelMapFix[12], 40);
  EXPECT_EQ(config->toAward.Count(), 1);
  EXPECT_EQ(config->GetAdPrecisionVal("in"), 5);
  EXPECT_EQ(config->GetAdPrecisionVal("us"), 3);
  // A country without an entry counts as 1.
  EXPECT_EQ(config->GetAdPrecisionVal("fr"), 1);

  const auto again = QivJsonConvert::Deserialize<Shared<Config>>(QivJsonConvert::Serialize(config));
  EXPECT_EQ(again->ToText(), config->ToText());
}

TEST_F(ServerConfigTest, TheBuiltInRecordIsMadeOnce) {
  EXPECT_FALSE(ConfigDownloader::IsTester());
  EXPECT_EQ(AppConfig::GetWebMultiplier(), 1);
  const auto config = ConfigDownloader::Instance()->config();
  // The same object each time, which is why the changes made to it below reach AppConfig.
  EXPECT_EQ(ConfigDownloader::Instance()->config(), config);
  // The factor is kept between 0.5 and 2: 0.4 is raised, 3 is lowered and 1.7 passes.
  const struct { float asked, factor; } cases[] = {{0.4f, 0.5f}, {1.7f, 1.7f}, {3, 2}};
  for (const auto& [asked, factor] : cases) {
    config->setting->Adjust = asked;
    AppConfig::AdjustConfigFactor();
    EXPECT_EQ(AppConfig::ConfigAdjustFactor(), factor);
  }
  // A record may lack its settings altogether; the multiplier then falls back to 1.
  config->setting = nullptr;
  EXPECT_EQ(AppConfig::GetWebMultiplier(), 1);
  // In the editor everybody is a tester, whatever the record says.
  Platform::Profile().kind = PlatformKind::Editor;
  EXPECT_TRUE(ConfigDownloader::IsTester());
}

TEST_F(ServerConfigTest, TheWhiteListNamesDevices) {
  const auto config = ConfigDownloader::Instance()->config();
  // Neither an empty entry nor the name of another device may let this one in.
  config->whiteList = {"", "other"};
  EXPECT_FALSE(config->IsUserWhiteListed());
  config->whiteList.push_back(QivIdentifiers::DeviceId());
  EXPECT_TRUE(config->IsUserWhiteListed());
}

}  // namespace
