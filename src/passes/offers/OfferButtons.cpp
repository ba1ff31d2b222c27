/*
 * Ties three offers to buttons on the map. TimedEventButton is the shared base; each class here
 * answers IsLive, TimeLeft and Open by asking its manager, and holds no offer state itself. The
 * welcome pack button also listens for the start of its offer, so that it can appear without
 * waiting for its own update.
 */
#include "passes/offers/OfferButtons.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/net/QivReachability.h"
#include "core/time/QivUnbiasedTime.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/offers/WelcomePackHandler.h"
#include "ui/texts/QivText.h"

COMPONENT(AdventureSuppliesMapButton, TimedEventButton) {}

bool AdventureSuppliesMapButton::IsLive() const { return AdventureSuppliesManager::Instance()->IsActive(); }
void AdventureSuppliesMapButton::Open() { AdventureSuppliesManager::Instance()->ShowPopup(); }

std::optional<TimeSpan> AdventureSuppliesMapButton::TimeLeft() const {
  return AdventureSuppliesManager::Instance()->CurrentData().GetTimeRemaining();
}

void AdventureSuppliesMapButton::ShowBtn() {
  TimedEventButton::ShowBtn();
  // Comes after the base call, so this setting is the last word on the timer's parent. Once the
  // pack is bought there is no offer left to count down, though the button may stay for the
  // claims.
  if (timerText) timerText->gameObject->Parent()->SetActive(!AdventureSuppliesManager::Instance()->IsPurchased());
}

COMPONENT(RoyalPackMapButton, TimedEventButton) {}

bool RoyalPackMapButton::IsLive() const { return RoyalPackManager::Instance()->saveData->IsPackActive(); }
std::optional<TimeSpan> RoyalPackMapButton::TimeLeft() const {
  return RoyalPackManager::Instance()->GetRemainingTime();
}
// Forced, because the player asked for it: the pack's popup may open again after it was shown.
void RoyalPackMapButton::Open() { RoyalPackManager::Instance()->ShowPopup(true); }

COMPONENT(WelcomePackMapButton, TimedEventButton) {}

void WelcomePackMapButton::OnCreated() {
  TimedEventButton::OnCreated();
  WelcomePackHandler::onThreeInOneEventStart->AddOnce(this, &WelcomePackMapButton::ShowBtn);
}

void WelcomePackMapButton::OnDestroyed() {
  // Must match the listener added in OnCreated, or the event would call a destroyed button.
  WelcomePackHandler::onThreeInOneEventStart->Remove(this, &WelcomePackMapButton::ShowBtn);
  TimedEventButton::OnDestroyed();
}

// It waits until the clock is as right as it will get.
void WelcomePackMapButton::QivUpdate() {
  if (QivUnbiasedTime::IsNetworkTimeUpdated() || QivReachability::Instance()->IsOffline()) ShowBtn();
}

// Goes through the static check, which gives false when there is no handler.
bool WelcomePackMapButton::IsLive() const { return WelcomePackHandler::IsOfferRunning(); }

std::optional<TimeSpan> WelcomePackMapButton::TimeLeft() const {
  // Needs a running offer, since the handler reads the end time from its event data without a
  // check.
  return WelcomePackHandler::Instance()->GetRemainingTimeFor3In1Offer();
}

void WelcomePackMapButton::Open() {
  WelcomePackHandler::Instance()->Show3In1Offer();
  QivFirebaseAnalytics::SendButtonHit("WelcomePack", "MapButton");
}
