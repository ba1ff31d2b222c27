/*
 * Shows the cash-back bank as a map button, a running coin counter, a popup with several panels
 * and a short note of new coins. The balance, the time left and the full and half-full tests are
 * read from PiggyBankManager through CashBack(); the classes here keep display state only. The
 * button shows or hides itself by level, event state and remaining time. The popup is closed
 * through ClosePopUp, which the purchase event, the end of the time and the finished counter lead
 * to. That last signal is a static event of PiggyCoinCounter, so the popup has to unsubscribe from
 * it when it goes.
 */
#include "economy/cashback/PiggyBankUI.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/UnlockManager.h"
#include "economy/cashback/PiggyBankManager.h"
#include "engine/ui/Slider.h"
#include "engine/world/Tween.h"
#include "events/timed/Countdown.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/PurchaseOffer.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"

namespace {

Ref<PiggyBankManager> CashBack() { return PiggyBankManager::Instance(); }

std::string TimeLeft() { return Countdown::Text(CashBack()->GetTimeRemaining()); }
std::string RateText() { return TextStrings::GetFmt(Localization::ID_PIGGY_BANK_INFO, CashBack()->CashBackPercent()); }

}  // namespace

// --- the button

COMPONENT(PiggyBankButton, QivButtonInteractable) {}

void PiggyBankButton::OnCreated() {
  QivButtonInteractable::OnCreated();
  // Subscribed on creation and not in OnEnabled, because CheckVisibility can switch the object
  // off, and a hidden button must still hear the event start to come back.
  PiggyBankManager::OnPiggyEventStart->AddOnce(this, &PiggyBankButton::CheckVisibility);
  CheckVisibility();
}

void PiggyBankButton::OnDestroyed() {
  PiggyBankManager::OnPiggyEventStart->Remove(this, &PiggyBankButton::CheckVisibility);
}

void PiggyBankButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  // The time can run out while the button is on screen, so the check is scheduled at each
  // enabling. OnDisabled cancels it again.
  CallLater(this, &PiggyBankButton::CheckVisibility, 0.5f, 0.5f);
}

void PiggyBankButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  CancelCalls();
}

void PiggyBankButton::CheckVisibility() {
  const bool isReached = UnlockManager::MaxLevelUnlocked() >= UnlockManager::PIGGY_BANK_UNLOCK_LEVEL();
  // The level, a live event and at least one full second must all be there. With half a second
  // left the button is already hidden.
  gameObject->SetActive(isReached && CashBack()->IsPiggyLive() && CashBack()->GetTimeRemaining().TotalSeconds() >= 1);
}

void PiggyBankButton::OnClick() {
  QivButtonInteractable::OnClick();
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "PiggyBank");
  QivFirebaseAnalytics::SendButtonHit("PiggyBank", "MapButton");
}

// --- the counter

COMPONENT(PiggyCoinCounter, QivText) {}

void PiggyCoinCounter::OnCreated() {
  QivText::OnCreated();
  ShowCoins();
}

void PiggyCoinCounter::ShowCoins() {
  origValue = CashBack()->GetCollectedCoins();
  Set(std::to_string(origValue));
}

void PiggyCoinCounter::PiggyCoinChanged() {
  // An unchanged number has nothing to run, but the finish is still raised, and at once, because a
  // popup that waits to close depends on it. Resetting a bank that already shows 0 ends this way.
  if (origValue == CashBack()->GetCollectedCoins()) return RefreshCounterContinue();
  RefreshCounter();
}

float PiggyCoinCounter::GetTime(int oldVal, int newVal) {
  // A hundred coins take a second, within one to three seconds: 250 more coins run for 2.5
  // seconds, 40 for 1 and 1000 for 3. A falling number gives a negative quotient, so emptying the
  // bank takes 1 second whatever it held.
  return std::clamp(static_cast<float>(newVal - oldVal) / 100, 1.0f, 3.0f);
}

void PiggyCoinCounter::RefreshCounter() {
  // Drops a count that is still running together with its pending finish, so that two counts don't
  // write to the text in turn and the old one doesn't signal early.
  Tween::Cancel(gameObject);
  // origValue takes the new balance before the text gets there. A further change during the run
  // therefore starts from the last target, not from the number on screen.
  const int from = std::exchange(origValue, CashBack()->GetCollectedCoins());
  const float seconds = GetTime(from, origValue);
  const auto write = [this](float coins) { Set(std::to_string(static_cast<int>(coins))); };
  Tween::Value(static_cast<float>(from), static_cast<float>(origValue), seconds, write, gameObject).RealTime();
  // The finish is scheduled half a second beyond the length of the count, which leaves the final
  // number standing for a moment before a listener closes the popup.
  Tween::Call(seconds + 0.5f, &RefreshCounterContinue, gameObject);
}

// --- the popup

COMPONENT(PiggyBankUI, Component) {
  FIELDS(unlockPopUp, infoPopUp, fullPiggyPopUp, oldPiggyDealPopUp, piggyDescPopUp, infoBtn, closeBtn,
         piggyInfoDescription, coinsCollected, timeLeftText, fullPiggyDescription, priceText, oldDealPriceText, heading,
         coinValue, message, ProgressBar, coinCounter);
  OPERATIONS(BreakPiggy, BreakOldPiggyDeal, OnResetBtnClick, OnInfoBtnClick, ClosePopUp);
}

void PiggyBankUI::OnEnabled() {
  QivUpdater::OnEnabled();
  PiggyBankManager::OnPiggyBankPurchased->AddOnce(this, &PiggyBankUI::ClosePopUp);
}

void PiggyBankUI::OnDisabled() {
  QivUpdater::OnDisabled();
  PiggyBankManager::OnPiggyBankPurchased->Remove(this, &PiggyBankUI::ClosePopUp);
}

void PiggyBankUI::QivUpdate() {
  timeLeftText->Set(TimeLeft());
  // Up to here only the clock is refreshed. In the last second the info button goes, and the popup
  // closes itself unless it shows the old deal or the unlock panel, which may outlast the time.
  if (CashBack()->GetTimeRemaining().TotalSeconds() > 1) return;
  if (infoBtn) infoBtn->SetActive(false);
  if (!isOldDealShown && !isUnlockPopUpShown) ClosePopUp();
}

// Common to all panels. It switches the given panel on but no other one off, so it relies on one
// panel per popup instance.
void PiggyBankUI::Open(const Ref<GameObject>& panel) {
  panel->SetActive(true);
  gameObject->Get<PlaneTweener>()->Show();
  coinsCollected->Set(std::to_string(CashBack()->GetCollectedCoins()));
  timeLeftText->Set(TimeLeft());
  // The line with the cash-back rate belongs to the unlock and info panels; the others bring their
  // own text or none.
  piggyInfoDescription->gameObject->SetActive(panel == unlockPopUp || panel == infoPopUp);
  piggyInfoDescription->Set(RateText());
}

void PiggyBankUI::ShowPiggyUnlockPopUp() {
  isUnlockPopUpShown = true;
  // The manager is set up before Open, which reads the coins and the time left from it.
  CashBack()->Initialize();
  CashBack()->SetPiggyUnlockStatus();
  Open(unlockPopUp);
}

void PiggyBankUI::ShowPiggyInfoPopUp() { Open(infoPopUp); }

void PiggyBankUI::ShowFullPiggyPopUp() {
  Open(fullPiggyPopUp);
  // This panel also serves a bank that isn't full; only the text differs.
  const bool isFull = CashBack()->IsPiggyFull();
  fullPiggyDescription->Set(
      TextStrings::Get(isFull ? Localization::ID_PIGGY_BANK_FULL_INFO : Localization::ID_PIGGY_BANK_HALF_INFO));
  // Without a billing connection no price is asked for, and the label keeps the text it had.
  if (!BillingManager::IsBillingConnected()) return;
  priceText->Set(TextStrings::GetFmt(Localization::ID_PIGGY_BREAK, BillingManager::GetPrice(ProductIds::PIGGY_BANK)));
}

void PiggyBankUI::ShowOldPiggyDeal() {
  // Set so that QivUpdate doesn't close the panel: the old deal is offered although the time may
  // be over.
  isOldDealShown = true;
  closeBtn->SetActive(false);
  Open(oldPiggyDealPopUp);
  if (BillingManager::IsBillingConnected()) oldDealPriceText->Set(BillingManager::GetPrice(ProductIds::PIGGY_BANK));
  CashBack()->SetPiggyEndPopUpShown();
}

// The bar runs to the least that can be broken, and from there on to the most that the bank holds.
void PiggyBankUI::ShowPiggyDescriptionPopUp() {
  closeBtn->SetActive(false);
  Open(piggyDescPopUp);
  const bool isFull = CashBack()->IsPiggyFull(), isHalfFull = CashBack()->IsPiggyHalfFull();
  // From half full on, the whole balance is measured against the maximum, so the bar falls back
  // when the goal changes. If the minimum were 500 and the maximum 1000, 400 coins would give 0.8
  // and 600 coins 0.6.
  const int goal = isHalfFull ? PiggyBankManager::GetMaximumPiggyCoins() : PiggyBankManager::GetMinimumRequiredCoins();
  heading->Set(TextStrings::Get(isFull       ? Localization::ID_PIGGY_FULL
                                : isHalfFull ? Localization::ID_PIGGY_FILL_FULL
                                             : Localization::ID_PIGGY_FILL_HALF));
  message->Set(isFull ? TextStrings::Get(Localization::ID_PIGGY_COLLECT_CASHBACK) : RateText());
  coinValue->Set(std::to_string(goal));
  ProgressBar->SetValue(static_cast<float>(CashBack()->GetCollectedCoins()) / static_cast<float>(goal));
}

void PiggyBankUI::BreakPiggy() {
  // No purchase starts while the bank is being emptied or the popup is on its way out, nor when
  // ShowEnableBilling returns true. The popup stays open here; OnPiggyBankPurchased closes it.
  if (resetInProgress || isClosing || BuyDialog::ShowEnableBilling(false)) return;
  BillingManager::Instance()->Purchase(ProductIds::PIGGY_BANK, "Piggy Bank Purchase", CashBack()->Offer());
}

// The popup closes once its counter has run down.
void PiggyBankUI::OnResetBtnClick() {
  // Only the first click counts. The flag is not cleared again, so it also keeps BreakPiggy
  // blocked until the popup is gone.
  if (std::exchange(resetInProgress, true)) return;
  CashBack()->EmptyPiggyBank();
  // Must come before PiggyCoinChanged, which can raise the finish immediately when the number
  // doesn't change. Subscribed later, the popup would miss it and stay open.
  PiggyCoinCounter::OnCounterAnimFinish->AddOnce(this, &PiggyBankUI::ClosePopUp);
  coinCounter->PiggyCoinChanged();
}

void PiggyBankUI::ClosePopUp() {
  // The event is static and outlives this popup, so the subscription is taken back on whichever
  // path closes it.
  PiggyCoinCounter::OnCounterAnimFinish->Remove(this, &PiggyBankUI::ClosePopUp);
  // Several triggers can arrive one after another, such as the clock and the counter; the flag
  // lets CloseDestroy run once.
  if (!std::exchange(isClosing, true)) gameObject->Get<PlaneTweener>()->CloseDestroy();
}

// --- new coins

COMPONENT(PiggyNewCoinsAnim, Component) { FIELDS(newCoins, timeLeftText, finalCoinsText, timerBg); }

void PiggyNewCoinsAnim::Show() {
  animInProgress = true;
  gameObject->SetActive(true);
  // NetCoinsAdded has to be read before ResetNetCoinsAdded below clears it for the next showing.
  newCoins->Set("+" + std::to_string(CashBack()->NetCoinsAdded));
  finalCoinsText->Set(CashBack()->IsPiggyFull() ? TextStrings::Get(Localization::ID_FULL)
                                                : std::to_string(CashBack()->GetCollectedCoins()));
  CashBack()->ResetNetCoinsAdded();
  // Fills in the timer right away instead of leaving old text until the next update.
  QivUpdate();
  // A second Show while the first is still visible drops the earlier Close, so the note gets its
  // full 2.5 seconds again.
  CancelCalls();
  CallLater(this, &PiggyNewCoinsAnim::Close, 2.5f);
}

void PiggyNewCoinsAnim::Close() {
  gameObject->SetActive(false);
  animInProgress = false;
}

void PiggyNewCoinsAnim::QivUpdate() {
  timerBg->SetActive(CashBack()->IsPiggyLive());
  timeLeftText->Set(TimeLeft());
}
