/*
 * Checks which ad unit is used: by store, without settings and when a list of units is tried in
 * turn. The first two tests start an app of their own and quit it, as the settings come from its
 * content.
 */
#include <gtest/gtest.h>

#include "core/QivLibSetting.h"
#include "engine/app/App.h"
#include "monetization/ads/QivAdUnitId.h"
#include "monetization/ads/QivGoogleMobileAdsSettings.h"

namespace {

TEST(AdUnitsTest, EachStoreHasUnitsOfItsOwn) {
  using Platform = QivLibSetting::AndroidPlatform;
  App::Start(App::WithContent({.handDriven = true}));
  const auto settings = QivGoogleMobileAdsSettings::Instance();
  EXPECT_EQ(settings->GetBannerID(), "blossara-android-banner");
  // The settings object was fetched before the switch, so the store must be looked up at each
  // call. The app's own ID stays the same for both.
  QivLibSetting::setAndroidPlatform(Platform::AMAZON);
  EXPECT_EQ(settings->GetBannerID(), "blossara-amazon-banner");
  EXPECT_EQ(settings->GetInterstitialID(), "blossara-amazon-interstitial");
  EXPECT_EQ(settings->GetRewardedVideoID(), "blossara-amazon-video");
  EXPECT_EQ(settings->GetAppID(), "blossara-android");
  App::Quit();
}

TEST(AdUnitsTest, WithoutSettingsAllUnitsAreEmpty) {
  App::Start({.handDriven = true});
  const auto settings = QivGoogleMobileAdsSettings::Instance();
  EXPECT_EQ(settings->GetRewardedVideoID(), "");
  // Without content there is still a settings object, and it is the same one each time.
  EXPECT_EQ(settings, QivGoogleMobileAdsSettings::Instance());
  App::Quit();
}

TEST(AdUnitsTest, UnitsAreTriedOneAfterTheOther) {
  QivAdUnitId unit("default");
  EXPECT_EQ(unit.GetId(), "default");
  unit.SetUnitIds({"a", "b", "c"});
  EXPECT_EQ(unit.GetId(), "a");
  EXPECT_TRUE(unit.MoveNext());
  EXPECT_TRUE(unit.MoveNext());
  // At the end of the list the position stays on the last unit, "c", instead of going round.
  EXPECT_FALSE(unit.MoveNext());
  // The same list again keeps the position; Reset is what goes back to the first.
  unit.SetUnitIds({"a", "b", "c"});
  EXPECT_EQ(unit.GetId(), "c");
  unit.Reset();
  EXPECT_EQ(unit.GetId(), "a");
}

}  // namespace
