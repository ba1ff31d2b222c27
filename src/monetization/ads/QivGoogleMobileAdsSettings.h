#pragma once

#include "engine/assets/DataAsset.h"

// A device that only gets test ads.
struct GMATestDevice {
  static void Describe(Members<GMATestDevice>& members);

  std::string Name = "[New Test Device]";
  std::string ID = "put your device id here";
  bool IsOpen = false;  // in the editor
  bool operator==(const GMATestDevice&) const = default;
};

// The names under which the ads service knows the game and each kind of ad, for each store. They come with the build,
// as a resource; without one all are empty. Nothing in the game calls AddDevice or RemoveDevice yet.
class QivGoogleMobileAdsSettings : public DataAsset {
 public:
  static void Describe(Members<QivGoogleMobileAdsSettings>& members);
  static constexpr const char* SettingsAssetName = "QivGoogleMobileAdSettings";

  std::string IOS_AppId;
  std::string IOS_AppOpenAdUnitId;
  std::string IOS_BannersUnitId;
  std::string IOS_InterstisialsUnitId;
  std::string IOS_RewardedVideoAdUnitId;
  std::string IOS_RewardedInterstitialAdUnitId;
  std::string Android_AppId;
  std::string Android_AppOpenAdUnitId;
  std::string Android_BannersUnitId;
  std::string Android_InterstisialsUnitId;
  std::string Android_RewardedVideoAdUnitId;
  std::string Android_RewardedInterstitialAdUnitId;
  std::string Amazon_BannersUnitId;
  std::string Amazon_InterstitialUnitId;
  std::string Amazon_RewardedVideoAdUnitId;
  bool IsTestSettinsOpened = false;
  bool TagForChildDirectedTreatment = false;
  List<GMATestDevice> testDevices;
  bool IsKeywordsOpened = false;
  List<std::string> DefaultKeywords;

  static Ref<QivGoogleMobileAdsSettings> Instance();

  void AddDevice(const GMATestDevice& device) { testDevices.push_back(device); }
  void RemoveDevice(const GMATestDevice& device) { testDevices.Remove(device); }

  std::string GetAppID() const { return Android_AppId; }
  std::string GetAppOpenAdID() const { return Android_AppOpenAdUnitId; }
  std::string GetBannerID() const;
  std::string GetInterstitialID() const;
  std::string GetRewardedVideoID() const;
  std::string GetRewardedInterstialID() const { return Android_RewardedInterstitialAdUnitId; }

 private:
  static inline Static<Ref<QivGoogleMobileAdsSettings>> instance;
};
