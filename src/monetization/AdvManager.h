#pragma once

#include "core/QivSingleton.h"
#include "monetization/AdPlacement.h"

class AdvManager : public QivSingleton<AdvManager> {
 public:
  // An ad failed to load in the way in which an ad blocker makes it fail. Nothing more is loaded until the app resumes.
  static inline Static<std::atomic<bool>> IsAnyAdBlocker;

  // Through which the last ad came that covered the game; none from the next try on until that opens.
  static inline Static<AdNetwork> LastAdNetwork;

  // What the player has bought so far, as the backend adds it up; 0 until it has told.
  static float GlobalTierValue();

  // By the class name of the adapter through which the ad came.
  static AdNetwork GetAdNetwork(const std::string& adapter);
  // The player's two-letter country in lower case, or "default".
  static std::string GetCountryNameOfLength2();

  void RefreshPause() override;
};
