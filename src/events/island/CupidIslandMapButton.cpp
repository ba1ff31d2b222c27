/*
 * Shows the time left on the map and ends the event when it is up, or puts that off while the
 * board is open. A tap leads back to an existing board, or else to the start popup.
 */
#include "events/island/CupidIslandMapButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "events/island/CupidIslandManager.h"
#include "events/island/CupidIslandUIManager.h"

COMPONENT(CupidIslandMapButton, TimedEventButton) {}

bool CupidIslandMapButton::IsLive() const { return CupidIslandManager::Instance()->IsEventLive(); }

std::optional<TimeSpan> CupidIslandMapButton::TimeLeft() const {
  return CupidIslandManager::Instance()->GetRemainingTimeSpan();
}

// The time may also have run out in a level or on the title.
void CupidIslandMapButton::ShowBtn() {
  // Without a record the time left is zero, not negative, so a missing event isn't ended here.
  if (TimeLeft() < TimeSpan()) OnTimerEnd();
  TimedEventButton::ShowBtn();
}

// Whoever is at the board may play on.
void CupidIslandMapButton::OnTimerEnd() {
  const auto island = CupidIslandManager::Instance();
  if (CupidIslandUIManager::HasInstance() && CupidIslandUIManager::Instance()->IsBoardOpen()) {
    // CupidIslandGameplayPopup acts on this mark once the player has left the board.
    island->PendingEventEndWhenPopupClosed = true;
    return;
  }
  island->isEventOpenedInSession = false;
  island->EventOver();
}

void CupidIslandMapButton::Open() {
  QivFirebaseAnalytics::SendButtonHit("CupidIsland", "MapButton");
  OnEventInfoClick();
}

void CupidIslandMapButton::OnEventInfoClick() {
  const auto screens = CupidIslandUIManager::Instance();
  screens->HasBoard() ? screens->ShowGameplayPopup() : screens->GenerateStartPopup();
}
