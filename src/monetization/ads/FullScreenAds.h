#pragma once

#include <string>

#include "monetization/ads/AdAdapter.h"
#include "services/ads/Ads.h"

// What the two kinds of ads that cover the game have in common. Of each at most one is held, and all that happens to it
// becomes an event on the main thread. Who sees ads, and when one is loaded, is up to AdvManager.
template <class Kind>
class FullScreenAds {
 public:
  static inline Static<Event<>> OnAdLoaded;
  static inline Static<Event<AdNetwork>> OnAdOpened;
  static inline Static<Event<>> OnAdClicked;
  // Which network pays, how much, and how well that is known.
  static inline Static<Event<const std::string&, double, const std::string&>> OnAdRevenuePaidEvent;
  static inline Static<Event<AdNetwork>> OnAdImpressionRecorded;

  static inline Static<bool> isAdLoading;
  // From the request to show it until it has closed or failed. Meanwhile it is neither replaced nor destroyed.
  static inline Static<bool> isAdRunning;
  static inline Static<std::string> AdLoadingError;  // of the last load; empty when that went well

  static void LoadAd();
  static bool IsAdReady();
  static void DestroyAd();
  static AdNetwork GetAdNetwork() { return adapter->GetAdNetwork(); }

 protected:
  static void Show(const Action<>& onReward);
  static inline Static<Shared<FullScreenAd>> ad;

 private:
  static void LoadDone(const Shared<FullScreenAd>& loaded, const std::optional<AdError>& error);
  static void LoadFailed(const std::optional<AdError>& error);
  static void RegisterEventHandlers(FullScreenAd& shown);
  static void RemoveEventHandlers(FullScreenAd& shown);
  static void Paid(const AdValue& value);
  static void ImpressionRecorded();
  static void Clicked();
  static void Opened();
  static void Closed();
  static void FailedToShow(const AdError& error);
  static void Trace(const std::string& event);

  static inline Static<AdAdapter> adapter;
};
