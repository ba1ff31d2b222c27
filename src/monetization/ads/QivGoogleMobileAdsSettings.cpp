/*
 * Holds the ad ids of each store and the test settings as a data asset, and hands out the ids that
 * fit the build. Callers go through Instance, which loads the asset on first use and keeps it. The
 * getters then choose between the Amazon and the Android fields.
 */
#include "monetization/ads/QivGoogleMobileAdsSettings.h"

#include "core/QivLibSetting.h"
#include "engine/assets/Resources.h"

void GMATestDevice::Describe(Members<GMATestDevice>& members) {
  members("Name", &GMATestDevice::Name);
  members("ID", &GMATestDevice::ID);
  members("IsOpen", &GMATestDevice::IsOpen);
}

// Each field is listed under its own name, odd spellings such as "Interstisials" and "Settins"
// included. A new field needs a line here as well as its declaration.
DATA_ASSET(QivGoogleMobileAdsSettings) {
  using Settings = QivGoogleMobileAdsSettings;
  members("IOS_AppId", &Settings::IOS_AppId);
  members("IOS_AppOpenAdUnitId", &Settings::IOS_AppOpenAdUnitId);
  members("IOS_BannersUnitId", &Settings::IOS_BannersUnitId);
  members("IOS_InterstisialsUnitId", &Settings::IOS_InterstisialsUnitId);
  members("IOS_RewardedVideoAdUnitId", &Settings::IOS_RewardedVideoAdUnitId);
  members("IOS_RewardedInterstitialAdUnitId", &Settings::IOS_RewardedInterstitialAdUnitId);
  members("Android_AppId", &Settings::Android_AppId);
  members("Android_AppOpenAdUnitId", &Settings::Android_AppOpenAdUnitId);
  members("Android_BannersUnitId", &Settings::Android_BannersUnitId);
  members("Android_InterstisialsUnitId", &Settings::Android_InterstisialsUnitId);
  members("Android_RewardedVideoAdUnitId", &Settings::Android_RewardedVideoAdUnitId);
  members("Android_RewardedInterstitialAdUnitId", &Settings::Android_RewardedInterstitialAdUnitId);
  members("Amazon_BannersUnitId", &Settings::Amazon_BannersUnitId);
  members("Amazon_InterstitialUnitId", &Settings::Amazon_InterstitialUnitId);
  members("Amazon_RewardedVideoAdUnitId", &Settings::Amazon_RewardedVideoAdUnitId);
  members("IsTestSettinsOpened", &Settings::IsTestSettinsOpened);
  members("TagForChildDirectedTreatment", &Settings::TagForChildDirectedTreatment);
  members("testDevices", &Settings::testDevices);
  members("IsKeywordsOpened", &Settings::IsKeywordsOpened);
  members("DefaultKeywords", &Settings::DefaultKeywords);
}

Ref<QivGoogleMobileAdsSettings> QivGoogleMobileAdsSettings::Instance() {
  // The resource is looked up only while nothing is held.
  if (!*instance) instance = Resources::Get<QivGoogleMobileAdsSettings>(SettingsAssetName);
  // Reached with nothing held only if the resource wasn't found. The blank object is then kept
  // like a loaded one, so callers get no null and the lookup isn't repeated.
  if (!*instance) instance = Ref<QivGoogleMobileAdsSettings>(new QivGoogleMobileAdsSettings);
  return *instance;
}

std::string QivGoogleMobileAdsSettings::GetBannerID() const {
  return QivLibSetting::IsAmazon() ? Amazon_BannersUnitId : Android_BannersUnitId;
}

// InterstitialAds asks for this on each request to the service, so the id isn't stored there.
std::string QivGoogleMobileAdsSettings::GetInterstitialID() const {
  return QivLibSetting::IsAmazon() ? Amazon_InterstitialUnitId : Android_InterstisialsUnitId;
}

std::string QivGoogleMobileAdsSettings::GetRewardedVideoID() const {
  return QivLibSetting::IsAmazon() ? Amazon_RewardedVideoAdUnitId : Android_RewardedVideoAdUnitId;
}
