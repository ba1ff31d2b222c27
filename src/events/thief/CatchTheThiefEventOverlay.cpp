/*
 * Ties the map button to the thief's chase. It shows the chase's remaining time and opens the info
 * popup on a tap. The button may be created before the chase is introduced, so it also listens for
 * EventStarted and appears then.
 */
#include "events/thief/CatchTheThiefEventOverlay.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "events/thief/CatchTheMinionPopupUI.h"
#include "events/thief/CatchTheThiefController.h"

COMPONENT(CatchTheThiefEventOverlay, TimedEventButton) {}

void CatchTheThiefEventOverlay::OnCreated() {
  TimedEventButton::OnCreated();
  CatchTheThiefController::EventStarted->AddOnce(this, &CatchTheThiefEventOverlay::OnCatchTheThiefEventStart);
}

void CatchTheThiefEventOverlay::OnDestroyed() {
  // The event is static and outlives the button, so the listener must go before the base is torn
  // down.
  CatchTheThiefController::EventStarted->Remove(this, &CatchTheThiefEventOverlay::OnCatchTheThiefEventStart);
  TimedEventButton::OnDestroyed();
}

bool CatchTheThiefEventOverlay::IsLive() const {
  // The button may ask before the controller exists; that counts as no chase.
  return CatchTheThiefController::HasInstance() && CatchTheThiefController::Instance()->IsChaseOn();
}

std::optional<TimeSpan> CatchTheThiefEventOverlay::TimeLeft() const {
  return CatchTheThiefController::Instance()->GetRemainingTime();
}

void CatchTheThiefEventOverlay::OnEventInfoClick() {
  const auto popup = CatchTheThiefController::MakeEventPopUp();
  popup->ShowEventInfoPopUp();
  // The escape key works at once here, whereas the start popup gets it after a delay.
  popup->AddEscape();
  QivFirebaseAnalytics::SendButtonHit("CatchTheThief", "MapButton");
}
