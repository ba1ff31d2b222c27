/*
 * Picks aiming lengths and bird speed by level, draws the bird's gold, and reads the price factor
 * from the downloaded settings.
 */
#include "config/AppConfig.h"

#include "config/ConfigDownloader.h"
#include "core/helpers/QivRandom.h"

int AppConfig::GetArrowLength(int level) {
  // Limits are exclusive: level 499 gets 30, level 500 gets 28.
  if (level < 500) return 30;
  if (level < 1000) return 28;
  return level < 2000 ? 25 : 23;
}

int AppConfig::GetArrowExtenderLength(int level) {
  if (level == 5) return 14;  // explains the shot over the wall
  if (level < 250) return 8;
  if (level < 1000) return 6;
  return level < 2000 ? 5 : 4;
}

float AppConfig::GetBirdSpeed(int level) {
  if (level < 50) return 1;
  if (level < 250) return 1.25f;
  return level < 500 ? 1.75f : 2;
}

int AppConfig::GetBirdKillGold(bool firstHit) {
  return firstHit ? BIRD_KILL_GOLD_FIRST_TIME : QivRandom::pickRandom(BIRD_KILL_GOLD);
}

float AppConfig::GetWebMultiplier() {
  const auto config = ConfigDownloader::Instance()->config();
  // Without settings, prices stay unchanged.
  if (!config || !config->setting) return 1;
  // A factor of 3 becomes 2.
  return std::clamp(config->setting->Adjust, 0.5f, 2.0f);
}
