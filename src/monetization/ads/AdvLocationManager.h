#pragma once

#include "core/QivSingleton.h"

// Moments of the game at which an ad may come between two screens. Reports use the names.
enum class AdLocation { QUEST_COMPLETE = 0, SPIN_WHEEL = 1, LOCAL_GIFT = 2, MAP_FORCE = 3, MENU_SCREEN = 4 };

// Keeps these ads from new players, from all who have ever paid, and from following each other too closely.
class AdvLocationManager : public QivSingleton<AdvLocationManager> {
 public:
  float FIRST_AD_DELAY = 30;  // seconds of real time since the start

  int GetUnlockLevel(AdLocation location) const;
  float GetUnlockTotalMinutes(AdLocation location) const;  // of play
  bool CanShowAd(AdLocation location) const;
  // Whether an ad was asked for. That may still end without one.
  bool ShowAd(AdLocation location, float delay);
};
