#include "monetization/AdvManager.h"

#include <gtest/gtest.h>

#include "core/QivIdentifiers.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"

namespace {

class AdvManagerTest : public testing::Test {
 protected:
  AdvManagerTest() { App::Start({.handDriven = true}); }
  ~AdvManagerTest() override { App::Quit(); }
};

TEST_F(AdvManagerTest, AdaptersBelongToNetworks) {
  const std::pair<const char*, AdNetwork> cases[] = {
      {"", AdNetwork::Admob},
      {"com.applovin.admob.adapter", AdNetwork::Applovin},
      {"vantixads", AdNetwork::VantixAds},
      {"mintegral", AdNetwork::Mintegral},
  };
  for (const auto& [adapter, network] : cases) EXPECT_EQ(AdvManager::GetAdNetwork(adapter), network) << adapter;
  Log::Clear();
  EXPECT_EQ(AdvManager::GetAdNetwork("AppLovin"), AdNetwork::Admob);
  EXPECT_EQ(Log::Lines().back().text, "Unknown Adapter: AppLovin");
}

TEST_F(AdvManagerTest, CountriesHaveTwoLetters) {
  const std::pair<const char*, const char*> cases[] = {
      {"USA", "us"}, {"deu", "de"}, {"FR", "fr"}, {"", "default"}, {"unknown", "default"}, {"Atlantis", "default"},
  };
  for (const auto& [code, country] : cases) {
    QivIdentifiers::Instance()->UserLocale = MakeShared<QivLocale>();
    QivIdentifiers::Instance()->UserLocale->CountryCode = code;
    EXPECT_EQ(AdvManager::GetCountryNameOfLength2(), country) << code;
  }
  QivIdentifiers::Instance()->UserLocale = nullptr;
  EXPECT_EQ(AdvManager::GetCountryNameOfLength2(), "default");
}

}  // namespace
