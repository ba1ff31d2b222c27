/*
 * Ties the map's timed event button to the harvest: it reads the manager's stored record for state
 * and time, and a tap logs the hit and opens the main popup.
 */
#include "events/harvest/FlowerHarvestMapButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/UnlockManager.h"
#include "events/harvest/FlowerHarvestManager.h"

COMPONENT(FlowerHarvestMapButton, TimedEventButton) {}

// It goes in the last second, when the shop's popups close.
bool FlowerHarvestMapButton::IsLive() const {
  return FlowerHarvestManager::Instance()->IsEventLive() && TimeLeft()->TotalSeconds() >= 1;
}

// Reads the record without a check, so IsLive asks IsEventLive first.
std::optional<TimeSpan> FlowerHarvestMapButton::TimeLeft() const {
  return FlowerHarvestManager::Instance()->saveData->GetRemainingTime();
}

int FlowerHarvestMapButton::FirstLevel() const { return UnlockManager::FLOWER_HARVEST_UNLOCK_LEVEL(); }

void FlowerHarvestMapButton::Open() {
  QivFirebaseAnalytics::SendButtonHit("MapButton", FlowerHarvestManager::EventName);
  FlowerHarvestManager::Instance()->ShowMainPopup();
}
