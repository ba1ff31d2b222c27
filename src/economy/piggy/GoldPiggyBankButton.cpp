/*
 * Mirrors the state of the bank on the map: whether the button shows at all, which picture it has
 * and how much time is left. It keeps no copy of the bank, but asks the manager anew at its events
 * and at each fixed step. Enabling, a scene switch and the tutorial all lead to
 * ShowIfThereIsABank, which either hides the button or subscribes it to the manager's events and
 * refreshes it. Disabling takes those subscriptions back.
 */
#include "economy/piggy/GoldPiggyBankButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "economy/piggy/BreakPiggy.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/timed/Countdown.h"
#include "map/MapGameSceneTransitioner.h"
#include "ui/texts/QivText.h"

COMPONENT(GoldPiggyBankButton, QivButtonInteractable) {
  FIELDS(parent, tutorialObj, emptyPiggyBank, fullPiggyBank, vaultPiggyBank, timerRootObj, timerTxt);
}

namespace {

using Manager = GoldPiggyBankManager;

}  // namespace

void GoldPiggyBankButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  // Bound to the life of the object and not to its being enabled: a button that has hidden itself
  // must still hear of the switch that may bring it back.
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &GoldPiggyBankButton::OnSceneSwitched);
}

void GoldPiggyBankButton::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &GoldPiggyBankButton::OnSceneSwitched);
}

void GoldPiggyBankButton::OnSceneSwitched(ActiveScene) {
  IsTutorialAvailable = false;
  ShowIfThereIsABank();
}

void GoldPiggyBankButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  ShowIfThereIsABank();
}

void GoldPiggyBankButton::ShowIfThereIsABank() {
  // A free bank with 90 of 100 gems stays hidden, while a normal one shows even when it is empty.
  const bool shows = Manager::IsUnlocked() && (!GoldPiggy()->IsFreePiggyBank() || GoldPiggy()->IsPiggyBankFull());
  gameObject->SetActive(shows);
  if (!shows) return;
  Manager::onCloseBank->AddOnce(this, &GoldPiggyBankButton::OnBankClose);
  Manager::OnPiggyBankPurchased->AddOnce(this, &GoldPiggyBankButton::ShowPictures);
  Manager::OnPiggyBankPurchasedRewardGiven->AddOnce(this, &GoldPiggyBankButton::OnRewardGivenComplete);
  Manager::RefreshUI->AddOnce(this, &GoldPiggyBankButton::Refresh);
  Refresh();
}

void GoldPiggyBankButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  Manager::onCloseBank->Remove(this, &GoldPiggyBankButton::OnBankClose);
  Manager::OnPiggyBankPurchased->Remove(this, &GoldPiggyBankButton::ShowPictures);
  Manager::OnPiggyBankPurchasedRewardGiven->Remove(this, &GoldPiggyBankButton::OnRewardGivenComplete);
  Manager::RefreshUI->Remove(this, &GoldPiggyBankButton::Refresh);
}

void GoldPiggyBankButton::Refresh() {
  ShowPictures();
  timerRootObj->SetActive(GoldPiggy()->IsClosingTimerStart());
}

void GoldPiggyBankButton::ShowPictures() {
  // Being a vault outranks being ready, so exactly one of the three pictures is on.
  const bool isVault = GoldPiggy()->IsVaultActive(), isReady = GoldPiggy()->CanBreakPiggy();
  vaultPiggyBank->SetActive(isVault);
  emptyPiggyBank->SetActive(!isVault && !isReady);
  fullPiggyBank->SetActive(!isVault && isReady);
}

void GoldPiggyBankButton::OnRewardGivenComplete() {
  IsTutorialAvailable = false;
  Refresh();
}

void GoldPiggyBankButton::OnFixedStep() {
  // Without a window the timer is hidden, and an open window updates it. What gets past both lines
  // is a window that has run out, and then the whole button goes.
  if (!GoldPiggy()->IsClosingTimerStart()) return timerRootObj->SetActive(false);
  if (!GoldPiggy()->IsExpired()) return Countdown::Show(timerTxt, GoldPiggy()->GetRemainingAvailability());
  timerRootObj->SetActive(false);
  gameObject->SetActive(false);
  onTimerEnd->Raise();
}

void GoldPiggyBankButton::OnClick() {
  QivButtonInteractable::OnClick();
  tutorialObj->SetActive(false);
  // A vault has its own popup, and taps on it don't reach the analytics below.
  if (GoldPiggy()->IsVaultActive()) return GoldPiggy()->ShowVaultPopup();
  ShowPiggyBankUI();
  QivGoogleAnalytics::Client()->SendEventHit("MapButton", "Header", "Piggy");
  QivFirebaseAnalytics::SendButtonHit("PiggyBank", "MapButton");
}

// The hand stays until the player has tapped, and the map waits until the gems are there.
void GoldPiggyBankButton::ShowPiggyTutorial() {
  ShowIfThereIsABank();
  const bool isDue = GoldPiggy()->TutorialAvailable();
  // Only set here and not cleared when nothing is due. The given reward or a scene switch does
  // that.
  if (isDue) IsTutorialAvailable = true;
  tutorialObj->SetActive(isDue);
}

void GoldPiggyBankButton::ShowPiggyBankUI() { ShowPiggyPopup(goldPiggyBankUI, PIGGY_BANK_UI, parent); }
void GoldPiggyBankButton::ShowPiggyBankInfoUI() { ShowPiggyPopup(goldPiggyBankInfoUI, PIGGY_INFO_UI, parent); }
