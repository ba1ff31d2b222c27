/*
 * Drives the small popups from the harvest's start to its prize, with the state kept in the
 * manager. The start popup follows the manager's clock event and the welcome-back popup its end
 * event, and both unsubscribe when disabled. At the end either the lose popup shows, or the win
 * popup leads on to the reward popup, which hands over the prize. Closing goes through CloseThen,
 * so a popup closes once.
 */
#include "events/harvest/FlowerHarvestPopups.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "engine/world/Tween.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/timed/Countdown.h"
#include "rewards/GiftManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(FlowerHarvestPopup, Component) { OPERATIONS(Close, OpenShop); }

COMPONENT(FlowerHarvestStartPopup, FlowerHarvestPopup) { FIELDS(timerText); }

COMPONENT(FlowerHarvestWelocmeBackPopup, FlowerHarvestPopup) { FIELDS(lostCoinTxt); }

COMPONENT(FlowerHarvestWinPopup, FlowerHarvestPopup) { OPERATIONS(ShowReward); }

COMPONENT(FlowerHarvestLosePopup, FlowerHarvestPopup) {}

COMPONENT(FlowerHarvestRewardPopup, FlowerHarvestPopup) { FIELDS(coinText); }

namespace {

void ReportHarvest(const char* result) {
  QivFirebaseAnalytics::SendEventFinishHit(FlowerHarvestManager::EventName,
                                           FlowerHarvestManager::Instance()->WholeCoins(),
                                           static_cast<int>(FlowerHarvestManager::MaxCoins), result);
}

}  // namespace

void FlowerHarvestPopup::CloseThen(const Action<>& then) {
  // The exchange sets the flag and returns its old value, so a second tap during the closing does
  // nothing and its follow-up is dropped.
  if (!std::exchange(closing, true)) gameObject->Get<PlaneTweener>()->CloseDestroy(then);
}

void FlowerHarvestPopup::OpenShop() {
  CloseThen([] {
    // Checked in the callback and not at the tap, because the event can end in between.
    if (FlowerHarvestManager::Instance()->IsEventLive()) FlowerHarvestManager::Instance()->ShowMainPopup();
  });
}

// --- while the event runs

void FlowerHarvestStartPopup::OnEnabled() {
  FlowerHarvestManager::OnTimeUpdate->AddOnce(this, &FlowerHarvestStartPopup::OnTimerUpdate);
  // The clock event comes once a second, so the text is filled now and doesn't wait for the next
  // one.
  if (const auto harvest = FlowerHarvestManager::Instance()->saveData) OnTimerUpdate(harvest->GetRemainingTime());
  QivFirebaseAnalytics::SendEventStartHit(FlowerHarvestManager::EventName);
}

void FlowerHarvestStartPopup::OnDisabled() {
  FlowerHarvestManager::OnTimeUpdate->Remove(this, &FlowerHarvestStartPopup::OnTimerUpdate);
}

void FlowerHarvestStartPopup::OnTimerUpdate(TimeSpan left) { Countdown::Show(timerText, left); }

void FlowerHarvestWelocmeBackPopup::OnEnabled() {
  FlowerHarvestManager::OnEventEnded->AddOnce(this, &FlowerHarvestWelocmeBackPopup::OnEventEnded);
  lostCoinTxt->Set(std::to_string(RoundToInt(FlowerHarvestManager::Instance()->CoinsLost)));
}

void FlowerHarvestWelocmeBackPopup::OnDisabled() {
  FlowerHarvestManager::OnEventEnded->Remove(this, &FlowerHarvestWelocmeBackPopup::OnEventEnded);
}

// --- its result

void FlowerHarvestWinPopup::OnEnabled() { FlowerHarvestManager::Instance()->EventEndNotified(); }

void FlowerHarvestWinPopup::ShowReward() {
  CloseThen([] { FlowerHarvestManager::Instance()->ShowRewardPopup(); });
}

void FlowerHarvestLosePopup::OnEnabled() {
  ReportHarvest("lose");
  FlowerHarvestManager::Instance()->EventEndNotified();
}

void FlowerHarvestRewardPopup::OnEnabled() {
  ReportHarvest("win");
  coinText->Set(std::to_string(FlowerHarvestManager::Instance()->WholeCoins()));
  Tween::Call(2, {this, &FlowerHarvestRewardPopup::Give}, gameObject);
}

void FlowerHarvestRewardPopup::Give() {
  // Taking the prize out of the manager means that a second call finds null and just closes, so
  // nothing is given twice.
  const auto prize = std::exchange(FlowerHarvestManager::Instance()->prize, nullptr);
  if (!prize) return Close();
  // The reference is tested because the popup can be gone by the time the gift has arrived.
  GiftManager::Instance()->GiveGift(prize, gameObject->Position(), [popup = Ref(this)] {
    if (popup) popup->Close();
  });
}
