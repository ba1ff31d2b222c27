#pragma once

#include "core/QivSingleton.h"

enum class AdNetwork;

// Markers for a performance monitor. None is connected, so they do nothing. Of all moments only the loading of scenes
// is marked yet.
class GamePerformanceManager : public QivSingleton<GamePerformanceManager> {
 public:
  void MarkForSceneLoading(bool) {}

  // Nothing in the game calls these yet.
  void MarkForInterstitialAdLoading(AdNetwork) {}
  void MarkForInterstitialAdShowing(AdNetwork) {}
  void MarkForRewardedAdLoading(AdNetwork) {}
  void MarkForRewardedAdShowing(AdNetwork) {}
  // 1 the crown-rush help, 2 the daily calendar, 3 the first-pin message, 4 the veteran reward.
  void MarkForPopUpLoading(int) {}
};
