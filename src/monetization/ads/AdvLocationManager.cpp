/*
 * Decides whether an ad may come at a given moment of the game and, if so, asks AdvManager to show
 * it. Every location in the table has a level, read from the downloaded settings, and a time of
 * play fixed here.
 */
#include "monetization/ads/AdvLocationManager.h"

#include "analytics/LocalAnalytics.h"
#include "config/ConfigDownloader.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Time.h"
#include "monetization/ads/AdvManager.h"

namespace {

using Setting = ConfigDownloader::Config::Setting;

struct Threshold {
  // Points to a field, not a value, so the level is read from the current settings at each
  // question.
  int Setting::*level;
  float minutes;  // of play
};

// In the order of the locations.
constexpr Threshold thresholds[] = {
    {&Setting::AdLevelQuest, 30}, {&Setting::AdLevelSpinWheel, 30}, {&Setting::AdLevelLocalGift, 60},
    {&Setting::AdLevelMap, 60},   {&Setting::AdLevelMenu, 90},
};

const Threshold* ThresholdOf(AdLocation location) {
  const auto index = static_cast<size_t>(location);
  // A location without a row is logged, and both getters then answer 0.
  if (index < std::size(thresholds)) return &thresholds[index];
  QivLog::Error("GetUnlockLevel: " + EnumName(location));
  return nullptr;
}

}  // namespace

int AdvLocationManager::GetUnlockLevel(AdLocation location) const {
  const Threshold* threshold = ThresholdOf(location);
  // Needs the settings to be there; CanShowAd checks that before it asks.
  return threshold ? (*ConfigDownloader::Instance()->config()->setting).*threshold->level : 0;
}

float AdvLocationManager::GetUnlockTotalMinutes(AdLocation location) const {
  const Threshold* threshold = ThresholdOf(location);
  return threshold ? threshold->minutes : 0;
}

bool AdvLocationManager::CanShowAd(AdLocation location) const {
  const auto config = ConfigDownloader::Instance()->config();
  if (!config->setting) {
    QivLog::Error("Setting is null: " + config->ToText());
    return false;
  }
  const auto ads = AdvManager::Instance();
  // All conditions must hold together. A premium factor of just 0.1 is enough to refuse, and the
  // spin wheel, for one, needs its level as well as 30 minutes of play.
  return ads->GetLastAdShownDeltaSec() >= static_cast<float>(QivFireConfig::AD_GAP()) &&
         Time::Real() >= FIRST_AD_DELAY && ads->GetPremimumFactor() <= 0 &&
         UnlockManager::MaxLevelUnlocked() >= GetUnlockLevel(location) &&
         LocalAnalytics::Instance()->GetTotalTimePlayed() >= GetUnlockTotalMinutes(location);
}

bool AdvLocationManager::ShowAd(AdLocation location, float delay) {
  if (!AdvManager::Instance()->CanShowAds() || !CanShowAd(location)) return false;
  if (!ConfigDownloader::HasInstance() || ConfigDownloader::Instance()->config()->IsUserWhiteListed()) return false;
  AdvManager::Instance()->ShowInterstitial(AdPlacement(EnumName(location)), delay);
  return true;
}
