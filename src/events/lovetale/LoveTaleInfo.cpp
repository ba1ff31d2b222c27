/*
 * Offers two ways into the love tale from the world map: a popup with the remaining time, and a
 * banner. The popup listens to LoveTaleTimer's events while it is enabled. Both go through
 * LoveTaleMapUIHandler, which shows the popup for the banner and launches the event's map. Tale()
 * gives null when there is no handler.
 */
#include "events/lovetale/LoveTaleInfo.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/UnlockManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "events/lovetale/LoveTaleTimer.h"
#include "events/timed/Countdown.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTaleInfo, Component) {
  FIELDS(tweener, goButton, timerText);
  OPERATIONS(HidePopup, LaunchLoveTale);
}

COMPONENT(LoveTaleEventOverlay, TimedEventButton) { OPERATIONS(LaunchLoveTale); }

namespace {

Ref<LoveTaleHandler> Tale() { return LoveTaleHandler::HasInstance() ? LoveTaleHandler::Instance() : nullptr; }

}  // namespace

// --- the popup

void LoveTaleInfo::OnEnabled() {
  LoveTaleTimer::onTimerUpdate->AddOnce(this, &LoveTaleInfo::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->AddOnce(this, &LoveTaleInfo::OnTimerEnd);
  // Fills in the time at once, without waiting for the timer's next update.
  if (Tale() && Tale()->IsEventHasData()) Countdown::Show(timerText, Tale()->GetRemainingTime());
  goButton->SetActive(Tale() && !Tale()->loveTaleInProgress);  // the last tale may have ended while it was open
}

void LoveTaleInfo::OnDisabled() {
  LoveTaleTimer::onTimerUpdate->Remove(this, &LoveTaleInfo::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->Remove(this, &LoveTaleInfo::OnTimerEnd);
}

void LoveTaleInfo::OnTimerUpdate(const std::string& timeLeft) { timerText->Set(timeLeft); }

// The popup stays open with its text, but its way into the event is gone.
void LoveTaleInfo::OnTimerEnd() { goButton->SetActive(false); }

void LoveTaleInfo::HidePopup() { tweener->Close(); }

void LoveTaleInfo::LaunchLoveTale() {
  // The launch is handed to Close as a callback, which leaves its moment to the panel.
  tweener->Close([] { LoveTaleMapUIHandler::Instance()->LaunchLoveTale(); });
}

// --- the banner

bool LoveTaleEventOverlay::IsLive() const { return Tale() && Tale()->IsLoveTaleEventLive(); }
// Needs the handler and its record; IsLive is true only with both.
std::optional<TimeSpan> LoveTaleEventOverlay::TimeLeft() const { return Tale()->GetRemainingTime(); }
int LoveTaleEventOverlay::FirstLevel() const { return UnlockManager::LOVE_TALE_UNLOCK_LEVEL(); }

void LoveTaleEventOverlay::OnEventInfoClick() {
  LoveTaleMapUIHandler::Instance()->ShowInfoPopup();
  QivFirebaseAnalytics::SendButtonHit("LoveTales", "MapButton");
}

void LoveTaleEventOverlay::LaunchLoveTale() {
  if (LoveTaleMapUIHandler::HasInstance()) LoveTaleMapUIHandler::Instance()->LaunchLoveTale();
}
