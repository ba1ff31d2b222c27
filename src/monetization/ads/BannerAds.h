/*
 * Declares the static interface to the one banner of the game, whose state is shared by all
 * callers and changed by the view's events.
 */
#pragma once

#include <string>

#include "monetization/ads/AdAdapter.h"

class BannerView;
struct AdError;
struct AdValue;

// The strip below a level. After a tap on it a new one has to be loaded.
class BannerAds {
 public:
  static inline Static<Event<>> OnAdLoaded;
  static inline Static<Event<>> OnAdDestroy;
  static inline Static<Event<AdNetwork>> OnAdOpened;
  // Network name, revenue in whole currency units and the name of the precision.
  static inline Static<Event<const std::string&, double, const std::string&>> OnAdRevenuePaidEvent;
  static inline Static<Event<AdNetwork>> OnAdClicked;

  static inline Static<bool> isAdLoaded;
  static inline Static<bool> isAdLoading;

  static void LoadAd();
  // Both are needed, since the view exists from the start of loading and the flag turns true only
  // when that succeeds.
  static bool IsAdReady() { return *bannerView && *isAdLoaded; }
  static void ShowAd();
  static void HideAd();
  static void DestroyAd();
  static AdNetwork GetAdNetwork() { return adapter->GetAdNetwork(); }

 private:
  static void RegisterEventHandlers(BannerView& view);
  static void RemoveEventHandlers(BannerView& view);
  static void Loaded();
  static void LoadFailed(const AdError& error);
  static void Opened();
  static void Closed();
  static void Paid(const AdValue& value);
  static void Clicked();

  static inline Static<Shared<BannerView>> bannerView;
  // Holds the adapter last reported by a finished or failed load.
  static inline Static<AdAdapter> adapter;
};
