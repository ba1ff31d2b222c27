/*
 * Runs the coin bonanza from its start popup to its end and pays its coins as gems. The record in
 * eventData is saved at each change and taken up again by Resume. Coins of won levels gather in
 * WonCoins until OnNewLevelComplete pays them, and Pay and OnPaid enclose the gift's flight with
 * IsAwardingGift, for which the arrival waits.
 */
#include "events/bonanza/CoinBonanzaManager.h"

#include "analytics/notifications/LocalNotifications.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "events/bonanza/CoinBonanzaEventOverlay.h"
#include "events/bonanza/CoinBonanzaPopUp.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

void CoinBonanzaManager::Init() {
  QivSingleton::Init();
  CoinBonanzaEventOverlay::onTimerComplete->AddOnce(this, &CoinBonanzaManager::FinishEvent);
  QivUnbiasedTime::DateConfirmed->AddOnce(this, &CoinBonanzaManager::Resume);
  Resume();
}

// The stored record outlives its event, and so comes back after a wrong date. One that began ahead of time begins now.
void CoinBonanzaManager::Resume() {
  // A record already held is kept, as this runs again when the date is confirmed.
  if (!eventData) eventData.Load();
  if (eventData && QivUnbiasedTime::IsDateConfirmed()) {
    QivEventManager::BeginNow(eventData->StartTime, eventData->EndTime);
    SaveLocal();
  }
  if (!eventData || !eventData->IsLive()) return FinishEvent();
  TotalCoinsCollected = eventData->TotalCollectedCoins();
  reminder.Plan();
}

void CoinBonanzaManager::OnDestroyed() {
  CoinBonanzaEventOverlay::onTimerComplete->Remove(this, &CoinBonanzaManager::FinishEvent);
}

void CoinBonanzaManager::SaveLocal() const {
  if (eventData) eventData.Save();
}

// --- the event

bool CoinBonanzaManager::IsEventLive() const {
  // The recorded coins count here, so the event stops being live once the limit is recorded, even
  // before the last gift has landed.
  return eventData && eventData->IsLive() && eventData->TotalCollectedCoins() < TargetCoins;
}

TimeSpan CoinBonanzaManager::GetTimeRemaining() const {
  return IsEventLive() ? eventData->EndTime - QivUnbiasedTime::UtcNow() : TimeSpan();
}

bool CoinBonanzaManager::CanShowEventUnlockPopUp() const {
  return UnlockManager::Instance()->IsCoinBonanzaUnlocked() && !IsUnfinished;
}

bool CoinBonanzaManager::IsAvailable() {
  NextAvailabilityTime = QivObscuredPrefs::GetDate(PP_NEXT_AVAILABILITY);
  return QivUnbiasedTime::UtcNow() > NextAvailabilityTime;
}

void CoinBonanzaManager::ShortenWaits() {
  DateTime next = QivObscuredPrefs::GetDate(PP_NEXT_AVAILABILITY);
  // The 26 hours are the longest wait that a start can set: 2 of the event and 24 of the pause.
  if (!QivEventManager::Shorten(next, EVENT_TIME_IN_HOURS + PAUSE_IN_HOURS)) return;
  QivObscuredPrefs::SetDate(PP_NEXT_AVAILABILITY, next);
}

void CoinBonanzaManager::ShowEventStartPopUp() {
  eventData = MakeShared<CoinBonanzaEventData>();
  eventData->StartTime = QivUnbiasedTime::UtcNow();
  eventData->EndTime = eventData->StartTime.AddHours(EVENT_TIME_IN_HOURS);
  // The level reached at the start is entered with 0, so CountLevel refuses it and only later
  // levels count.
  eventData->LevelCoinsMap.Set(UnlockManager::MaxLevelUnlocked(), 0);
  // An event begun at 10:00 ends at 12:00, and the next can come after 12:00 the day after.
  QivObscuredPrefs::SetDate(PP_NEXT_AVAILABILITY, eventData->EndTime.AddHours(PAUSE_IN_HOURS));
  SaveLocal();
  IsUnfinished = true;
  ShowEventInfoPopUp();
  EventStarted->Raise();
  reminder.Plan();
}

void CoinBonanzaManager::ShowEventInfoPopUp() {
  const auto prefab = PopUpAssetLoader::GetEventPopUp(POPUP_NAME);
  OpenPopup(coinBonanzaObj, prefab, ShowAdPopup::Instance()->coinBonanzaParent)->Show();
}

// WonCoins stays untouched, so coins won before the end are still paid at the next arrival.
void CoinBonanzaManager::FinishEvent() {
  reminder.Cancel();
  TotalCoinsCollected = 0;
  eventData = nullptr;
  IsUnfinished = false;
}

// While there is still something to win.
Reminder::Call CoinBonanzaManager::LastHourCall() const {
  // Right after a start this is about one hour; without a live event it is minus one hour.
  return {GetTimeRemaining() - TimeSpan::FromHours(1), &LocalNotifications::ScheduleCoinBonanza};
}

// --- its coins

OwedGifts::Prize CoinBonanzaManager::RaiseWonCoins(int more) {
  if (more <= 0) return {};
  // Coins still unpaid just grow by the extra ones, and the returned prize is empty.
  if (WonCoins == 0) return {MakeShared<GiftReward>(GiftType::GEMS, more, ReasonLabel::CoinBonanza)};
  WonCoins = WonCoins + more;
  return {};
}

// The coins of a level in which the event has ended are paid in full, those of a level that wasn't won never.
void CoinBonanzaManager::OnNewLevelComplete() {
  const int coins = WonCoins;
  // Cleared before paying, so that the same coins aren't paid twice.
  WonCoins = 0;
  if (!IsEventLive()) {
    if (coins > 0) Pay(coins);
  } else if (CountLevel(coins)) {
    // With 2480 paid and 50 won, the record takes all 50 but only 20 are paid, which brings the
    // total to 2500.
    const int paid = std::min(coins, TargetCoins - TotalCoinsCollected);
    TotalCoinsCollected += paid;
    Pay(paid);
  }
}

void CoinBonanzaManager::AddCoinsForTesting() {
  if (!IsEventLive()) return;
  const int coins = QivRandom::pickRandom(std::array{20, 30, 40, 50});
  CountLevel(coins);
  TotalCoinsCollected += coins;
  Pay(coins);
}

// Each new level counts once.
bool CoinBonanzaManager::CountLevel(int coins) {
  const int level = UnlockManager::MaxLevelUnlocked();
  if (eventData->LevelCoinsMap.Contains(level)) return false;
  eventData->LevelCoinsMap.Set(level, coins);
  SaveLocal();
  return true;
}

void CoinBonanzaManager::Pay(int coins) {
  ResetCoinCollected();
  // Set before the gift is given, so that OnPaid can clear it even if it is called at once.
  IsAwardingGift = true;
  GiftManager::Instance()->GiveGift(MakeShared<GiftReward>(GiftType::GEMS, coins, ReasonLabel::CoinBonanza),
                                    ShowAdPopup::Instance()->coinBonanzaBtn->gameObject->Position(),
                                    {this, &CoinBonanzaManager::OnPaid});
}

void CoinBonanzaManager::OnPaid() {
  // The event closes only when the last coins have landed, and before the waiting arrival may go
  // on.
  if (TotalCoinsCollected >= TargetCoins) FinishEvent();
  IsAwardingGift = false;
}
