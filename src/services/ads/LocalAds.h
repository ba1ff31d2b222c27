#pragma once

#include "services/StandIn.h"
#include "services/ads/Ads.h"

// Ads for things that don't exist. In a window an ad covers the game for some seconds, and who closes it early earns no
// reward. Without one nobody watches, and it soon ends.
class LocalAds : public Ads, public StandIn {
 public:
  LocalAds() : StandIn("Ads") {}
  void Start(const Settings& settings, Started onStarted) override;
  void SetMuted(bool muted) override { Record("SetMuted", muted); }
  void Load(AdFormat format, const std::string& unitId, LoadDone onDone) override;
  Shared<BannerView> MakeBanner(const std::string& unitId) override;
  void OpenInspector(std::function<void(const std::string& error)> onClosed) override;

  std::optional<List<Adapter>> adapters = List<Adapter>{{"Vantix", true, ""}};  // none: the service doesn't start
  std::string adapter = "com.vantix.ads.LocalAdapter";                          // through which all ads come
  std::optional<AdError> loadError;
  std::optional<AdError> showError;
  AdValue value{2000, "USD", AdPrecision::Estimated};
  // Where nobody watches:
  bool isWatchedToTheEnd = true;
  bool pausesGame = true;     // as a phone does while an ad covers it
  bool rewardsLater = false;  // as a request of its own, "Reward", that begins when the ad is closed

 private:
  friend class LocalFullScreenAd;
  friend class LocalBanner;

  bool hasReward = false;  // the ad that shows; a video that stands in for another ad has none
  std::optional<AdError> WhyNotLoaded() const;
  void Show(const Shared<FullScreenAd>& ad, AdFormat format, const Action<>& onReward);
  void Play(const Shared<FullScreenAd>& ad, AdFormat format, const Action<>& onReward);
  void End(const Shared<FullScreenAd>& ad, const Action<>& onReward, bool isWatched);
};
