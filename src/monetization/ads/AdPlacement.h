#pragma once

#include <string>

// Where an ad is shown; reports of its revenue or its end repeat it.
struct AdPlacement {
  std::string Placement;
  std::string UIName;
  std::string Type;
  int ViewCount = 0;  // rewarded videos that were started before in this session

  AdPlacement() = default;
  explicit AdPlacement(std::string placement, std::string uiName = {})
      : Placement(std::move(placement)), UIName(std::move(uiName)) {}
  std::string ToString() const { return Type + "-" + Placement + "-" + UIName; }
};

// Which network served an ad, by the name that reports use.
enum class AdNetwork {
  None = 0,
  Admob = 1,
  Applovin = 2,
  Chartboost = 3,
  Facebook = 4,
  Ironsource = 5,
  VantixAds = 6,
  Vungle = 7,
  AdColony = 8,
  Mintegral = 9,
  Unknown = 10
};
