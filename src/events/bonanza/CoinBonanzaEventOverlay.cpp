/*
 * Shows the bonanza's button with its remaining time and opens the info popup on a click.
 * EventStarted from the manager brings the button up, and in return its onTimerComplete makes the
 * manager finish an event that is over.
 */
#include "events/bonanza/CoinBonanzaEventOverlay.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/UnlockManager.h"
#include "events/bonanza/CoinBonanzaManager.h"

COMPONENT(CoinBonanzaEventOverlay, TimedEventButton) {}

void CoinBonanzaEventOverlay::OnCreated() {
  TimedEventButton::OnCreated();
  CoinBonanzaManager::EventStarted->AddOnce(this, &CoinBonanzaEventOverlay::ShowBtn);
}

void CoinBonanzaEventOverlay::OnDestroyed() {
  TimedEventButton::OnDestroyed();
  // The event is static and outlives the button, so the handler must go with it.
  CoinBonanzaManager::EventStarted->Remove(this, &CoinBonanzaEventOverlay::ShowBtn);
}

bool CoinBonanzaEventOverlay::IsUnlocked() { return UnlockManager::Instance()->IsCoinBonanzaUnlocked(); }

void CoinBonanzaEventOverlay::ShowBtn() {
  TimedEventButton::ShowBtn();
  // Not live also covers a reached coin limit. Finishing clears eventData, so the next call
  // doesn't raise this again.
  if (CoinBonanzaManager::Instance()->eventData && !IsLive()) onTimerComplete->Raise();
}

bool CoinBonanzaEventOverlay::IsLive() const { return CoinBonanzaManager::Instance()->IsEventLive(); }

std::optional<TimeSpan> CoinBonanzaEventOverlay::TimeLeft() const {
  return CoinBonanzaManager::Instance()->GetTimeRemaining();
}

int CoinBonanzaEventOverlay::FirstLevel() const { return UnlockManager::COIN_BONANZA_UNLOCK_LEVEL(); }

void CoinBonanzaEventOverlay::OnButtonClick() {
  QivGoogleAnalytics::Client()->SendEventHit("MapButton", "Event", COIN_BONANZA);
  QivFirebaseAnalytics::SendButtonHit(COIN_BONANZA, "MapButton");
  CoinBonanzaManager::Instance()->ShowEventInfoPopUp();
}
