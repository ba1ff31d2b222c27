/*
 * Ties the map buttons, the shop panel and the section for going on after a loss to the managers
 * of the two subscriptions. The map buttons ask their manager whether they are live and pass the
 * tap on to it. The shop panel swaps its two faces by whether the weekly pass is held, both when
 * it is shown and when a purchase or an expiry is announced. No state is kept here; what appears
 * is read from the managers at that moment.
 */
#include "passes/subscriptions/PlanButtons.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/QivFireConfig.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"

using Subscriptions::SubscriptionManager;

COMPONENT(SubscriptionPassButton, TimedEventButton) {}

bool SubscriptionPassButton::IsLive() const {
  return SubscriptionManager::Instance()->IsUnlocked() && SubscriptionManager::Instance()->CanShow();
}

void SubscriptionPassButton::Open() { SubscriptionManager::Instance()->ShowSpecificPopupForBtn(); }

COMPONENT(RoyaltyPassButton, TimedEventButton) {}

bool RoyaltyPassButton::IsLive() const {
  return RoyaltyPassManager::Instance()->IsUnlocked() && RoyaltyPassManager::Instance()->CanShow();
}

void RoyaltyPassButton::Open() {
  QivFirebaseAnalytics::SendButtonHit("RoyaltyPass", "MapButton");
  RoyaltyPassManager::Instance()->ShowSpecificPopupForBtn();
}

COMPONENT(SubscriptionStore, Component) {
  FIELDS(becomeMember, member);
  OPERATIONS(BuyVIPAccess);
}

void SubscriptionStore::OnStarted() {
  SubscriptionManager::OnSubscriptionPurchased->AddOnce(this, &SubscriptionStore::SetButtons);
  SubscriptionManager::OnSubscriptionExpired->AddOnce(this, &SubscriptionStore::SetButtons);
}

// The events are static and outlive this panel, so both handlers have to go before it does.
void SubscriptionStore::OnDestroyed() {
  SubscriptionManager::OnSubscriptionPurchased->Remove(this, &SubscriptionStore::SetButtons);
  SubscriptionManager::OnSubscriptionExpired->Remove(this, &SubscriptionStore::SetButtons);
}

void SubscriptionStore::Show() {
  gameObject->SetActive(true);
  SetButtons();
}

void SubscriptionStore::SetButtons() {
  const bool isMember = SubscriptionManager::Instance()->IsHolder();
  becomeMember->SetActive(!isMember);
  member->SetActive(isMember);
}

void SubscriptionStore::BuyVIPAccess() { SubscriptionManager::Instance()->ShowSpecificPopupForBtn(); }

COMPONENT(RoyaltyContinueSection, Component) { FIELDS(royaltyBuySection, royaltycontinueSection); }

bool RoyaltyContinueSection::Show(int offers) {
  const auto pass = RoyaltyPassManager::Instance();
  const bool isHolder = pass->IsHolder();
  const auto every = QivFireConfig::ROYALTYPASS_CONTINUE_PER_LEVEL();
  // With 3 configured the offer is due at 0, 3 and 6 offers. With 0 it is due only at 0 offers,
  // and that separate case also keeps the remainder from dividing by zero.
  const bool isOfferDue = every == 0 ? offers == 0 : offers % every == 0;
  const bool shows =
      pass->CanShow() && (isHolder ? pass->IsGoldenSubscriptionActive() && pass->IsContinueAvailable() : isOfferDue);
  royaltyBuySection->SetActive(!isHolder);
  royaltycontinueSection->SetActive(isHolder);
  gameObject->SetActive(shows);
  return shows;
}
