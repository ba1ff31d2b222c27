/*
 * Links the map button to the endless treasure: the live check tolerates a missing manager, while
 * the time left and the tap go straight to the instance, so they need one.
 */
#include "events/treasure/EndlessTreasureBtn.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "map/arrival/ShowAdPopup.h"

COMPONENT(EndlessTreasureBtn, TimedEventButton) {}

bool EndlessTreasureBtn::IsLive() const { return EndlessTreasureManager::IsRunning(); }

std::optional<TimeSpan> EndlessTreasureBtn::TimeLeft() const {
  return EndlessTreasureManager::Instance()->RemainingTime();
}

void EndlessTreasureBtn::Open() {
  EndlessTreasureManager::Instance()->ShowPopUp(ShowAdPopup::Instance()->UIParent);
  QivFirebaseAnalytics::SendButtonHit("Endless", "MapButton");
}
