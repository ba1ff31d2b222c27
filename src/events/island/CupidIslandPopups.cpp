/*
 * Drives the start, info and purchase popups of the island. The start popup prepares the gameplay
 * popup behind it, and OnPlay then shows it. The other two lie over the board and hold
 * isAnyPopupOpen while they are up, which keeps tiles from reacting. A successful purchase tells
 * the board to update its turns before the popup closes.
 */
#include "events/island/CupidIslandPopups.h"

#include "engine/animation/Animator.h"
#include "events/island/CupidGameplayManager.h"
#include "events/island/CupidIslandManager.h"
#include "events/island/CupidIslandUIManager.h"
#include "events/timed/Countdown.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

// Whoever opens a popup this way must clear isAnyPopupOpen on closing, or OnTileClick would go on
// ignoring every tap.
void ShowOverBoard(PlaneTweener& popup) {
  const auto screens = CupidIslandUIManager::Instance();
  screens->isAnyPopupOpen = true;
  screens->ActiveRaycastBlocker();
  popup.Show({screens, &CupidIslandUIManager::HideRaycastBlocker});
}

}  // namespace

// --- start

COMPONENT(CupidIslandStartPopup, QivUpdater) {
  FIELDS(planeTweener, timerText, animator, tutorialObject);
  OPERATIONS(OnPlay, OnClose);
}

void CupidIslandStartPopup::Show() {
  // Reads the flag before the next line clears it, so the tutorial appears only on the first
  // opening.
  tutorialObject->SetActive(CupidIslandUIManager::IsEventOpenFirstTime);
  CupidIslandUIManager::IsEventOpenFirstTime = false;
  planeTweener->Show();
  animator->Play("Popup-StartEvent-Idle");
  // Fills in the timer at once instead of leaving it blank until the first regular update.
  QivUpdate();
  CupidIslandUIManager::Instance()->GenerateGameplayPopup();
}

void CupidIslandStartPopup::QivUpdate() {
  const auto island = CupidIslandManager::Instance();
  island->IsEventLive() ? Countdown::Show(timerText, island->GetRemainingTimeSpan()) : OnTimerEnd();
}

void CupidIslandStartPopup::OnPlay() {
  // A press after closing has begun, or after the event has ended, opens nothing. OnClose still
  // runs, so an expired popup goes away.
  if (!closing && CupidIslandManager::Instance()->IsEventLive()) CupidIslandUIManager::Instance()->ShowGameplayPopup();
  OnClose();
}

void CupidIslandStartPopup::OnClose() {
  if (!std::exchange(closing, true)) planeTweener->CloseDestroy();
}

// --- info

COMPONENT(CupidIslandInfoPopup, Component) {
  FIELDS(planeTweener);
  OPERATIONS(OnClose);
}

void CupidIslandInfoPopup::Show() { ShowOverBoard(*planeTweener); }

void CupidIslandInfoPopup::OnClose() {
  CupidIslandUIManager::Instance()->isAnyPopupOpen = false;
  planeTweener->Close();
}

// --- purchase

COMPONENT(CupidIslandIapPopup, Component) {
  FIELDS(planeTweener, pickText, priceText, animator);
  OPERATIONS(BuyPack, OnClose);
}

void CupidIslandIapPopup::OnEnabled() {
  BillingManager::ProductAwarded->AddOnce(this, &CupidIslandIapPopup::OnPurchaseSuceessful);
  // A failed purchase closes the popup as well; the player has to open it again for another try.
  BillingManager::OnPurchasedFailed->AddOnce(this, &CupidIslandIapPopup::OnClose);
}

void CupidIslandIapPopup::OnDisabled() {
  BillingManager::ProductAwarded->Remove(this, &CupidIslandIapPopup::OnPurchaseSuceessful);
  BillingManager::OnPurchasedFailed->Remove(this, &CupidIslandIapPopup::OnClose);
}

void CupidIslandIapPopup::Show() {
  // The popup may already have been closed by an answer from the store; showing it now would set
  // isAnyPopupOpen with nothing left to clear it.
  if (closing) return;
  pickText->Set(TextStrings::GetFmt(Localization::ID_3_PICKS, CupidGameplayManager::PicksOfSet()));
  priceText->Set(BillingManager::IsBillingConnected() ? BillingManager::GetPrice(ProductIds::CUPID_ISLAND)
                                                      : TextStrings::Get(Localization::ID_BUY));
  ShowOverBoard(*planeTweener);
  animator->Play("Popup-IAP-Idle");
}

void CupidIslandIapPopup::BuyPack() {
  if (closing || BuyDialog::ShowEnableBilling(false) || !BillingManager::IsBillingConnected()) return;
  BillingManager::Instance()->Purchase(ProductIds::CUPID_ISLAND, "CupidIsland");
}

void CupidIslandIapPopup::OnPurchaseSuceessful(const std::string& productId) {
  // The event carries a product id because other purchases are announced through it too.
  if (productId != ProductIds::CUPID_ISLAND) return;
  // Comes before closing, so the new turns are there when the tiles react again. Without a board
  // there is nothing to update.
  if (CupidIslandUIManager::Instance()->HasBoard()) CupidGameplayManager::Instance()->SetTurnsLeft();
  OnClose();
}

// The store may answer while it is still growing.
void CupidIslandIapPopup::OnClose() {
  if (std::exchange(closing, true)) return;
  CupidIslandUIManager::Instance()->isAnyPopupOpen = false;
  // Lifted here and not left to the callback of Show, which may not have run if the popup closes
  // while still opening.
  CupidIslandUIManager::Instance()->HideRaycastBlocker();
  planeTweener->CloseDestroy();
}
