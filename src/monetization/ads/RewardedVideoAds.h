#pragma once

#include "monetization/ads/FullScreenAds.h"

// Videos that earn the player a reward.
class RewardedVideoAds : public FullScreenAds<RewardedVideoAds> {
 public:
  static inline Static<Event<>> OnAdFailedToLoad;
  static inline Static<Event<const std::string&>> OnAdClosed;                            // its network
  static inline Static<Event<const std::string&, const std::string&>> OnAdFailedToShow;  // its network, and why

  // One that stands in for another ad has no reward.
  static void ShowAd(const Action<>& onReward);

 private:
  friend class FullScreenAds;
  static constexpr AdFormat format = AdFormat::RewardedVideo;
  static constexpr const char* type = "Video";
  static constexpr const char* title = "[Rewarded Video Ads] ";
  static constexpr const char* thing = "ad";
  static constexpr const char* loadedEvent = " HandleAdLoaded event received args";

  static std::string UnitId();
  static void RaiseLoadFailed() { OnAdFailedToLoad->Raise(); }
  static void RaiseClosed(const std::string& network) { OnAdClosed->Raise(network); }
  static void RaiseFailedToShow(const std::string& network, const std::string& error) {
    OnAdFailedToShow->Raise(network, error);
  }
};
