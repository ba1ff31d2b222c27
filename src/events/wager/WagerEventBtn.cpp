/*
 * Feeds the map button from WagerEventManager and opens the event's popup on a tap, reporting that
 * tap to both analytics services.
 */
#include "events/wager/WagerEventBtn.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "events/wager/WagerEventManager.h"

COMPONENT(WagerEventBtn, TimedEventButton) {}

bool WagerEventBtn::IsLive() const { return WagerEventManager::Instance()->IsEventLive(); }
std::optional<TimeSpan> WagerEventBtn::TimeLeft() const { return WagerEventManager::Instance()->TimeLeft(); }
// WagerEventManager asks for the same level before it lets an event start.
int WagerEventBtn::FirstLevel() const { return UnlockManager::WAGER_UNLOCK_LEVEL(); }

void WagerEventBtn::Open() {
  WagerEventManager::Instance()->ShowEventPopUp();
  QivGoogleAnalytics::Client()->SendEventHit("MapButton", "Event", "wager");
  QivFirebaseAnalytics::SendButtonHit("Wager", Constants::Firebase::ViewedCategoryValues::MAP_BUTTON);
}
