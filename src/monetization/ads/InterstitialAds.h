/*
 * Gives FullScreenAds what is special about interstitials: the format, the unit id, the words for
 * logs and analytics, and the events whose arguments differ from those of rewarded videos.
 */
#pragma once

#include "monetization/ads/FullScreenAds.h"

// Ads that come between two screens.
class InterstitialAds : public FullScreenAds<InterstitialAds> {
 public:
  static inline Static<Event<>> OnAdfailedToLoad;
  static inline Static<Event<>> OnAdClosed;
  static inline Static<Event<const std::string&>> OnAdFailedToShow;  // why

  static void ShowAd();

 private:
  // The base class reads the private constants and calls the private functions below through Kind.
  friend class FullScreenAds;
  static constexpr AdFormat format = AdFormat::Interstitial;
  static constexpr const char* type = "Interstitial";
  static constexpr const char* title = "[Interstitial Ads] ";
  static constexpr const char* thing = "interstitial";
  static constexpr const char* loadedEvent = " HandleAdLoaded event received";

  static std::string UnitId();
  static void RaiseLoadFailed() { OnAdfailedToLoad->Raise(); }
  // Listeners aren't told the network here.
  static void RaiseClosed(const std::string&) { OnAdClosed->Raise(); }
  static void RaiseFailedToShow(const std::string&, const std::string& error) { OnAdFailedToShow->Raise(error); }
};
