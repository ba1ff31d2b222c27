/*
 * Keeps the weekend's wager in one record and moves it from run to run. Init loads it and settles
 * a level that was cut off; a new event begins with a fresh record. CurrentSelectedIndex picks the
 * number of levels and the multiplier, so it has to be right before NewWager is called. A won run
 * is claimed once, after which the next run replaces the record or the event is ended. A pause is
 * a date in the same record, with the smallest date standing for none.
 */
#include "events/wager/WagerEventManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/Amounts.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/wager/WagerEventPopup.h"
#include "events/wager/WagerInfoPopup.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/QivToast.h"
#include "ui/popups/MakePopup.h"

DateTime WagerEventManager::Now() {
  if (!EnhancedDebugTool::IsWagerTimeChange) return QivUnbiasedTime::UtcNow();
  return QivUnbiasedTime::Now().AddDays(EnhancedDebugTool::wagerDayCounter);
}

// An app that went away in the middle of a level has lost it, unless its goal was reached.
void WagerEventManager::Init() {
  QivSingleton::Init();
  EventData.Load();
  // The popup divides by MaxLevel to draw the progress, so a record without levels must not
  // survive.
  if (EventData && EventData->MaxLevel == 0) {
    EventData = nullptr;
    SaveData();
  }
  // Playing a wager level clears IsCompletedProperly; if it is still false here, that level never
  // had its end.
  if (IsCompletedProperly || !EventData) return;
  IsPopupDue = true;
  IsLevelWon ? MarkLevelComplete() : MarkLevelLost();
}

// --- the event

bool WagerEventManager::IsOpenToPlayer() {
  return QivFireConfig::ENABLE_WAGER_EVENT() &&
         UnlockManager::MaxLevelUnlocked() >= UnlockManager::WAGER_UNLOCK_LEVEL();
}

// The last hours of a Sunday are too short for a new event.
bool WagerEventManager::CanStartEvent() {
  if (EnhancedDebugTool::TestWager && (!EventData || EventData->EndPopupShown)) return true;
  // IsEventOver looks at the date alone. An event that EndEvent closed on Saturday therefore still
  // blocks a new one until its weekend has passed.
  if (!IsOpenToPlayer() || !GoldPiggyBankManager::IsUnlocked() || !IsEventOver()) return false;
  const DateTime now = Now();
  const Weekday day = now.DayOfWeek();
  return day == Weekday::Saturday || (day == Weekday::Sunday && now.Hour() < 21);
}

void WagerEventManager::ShowEventStartPopUp() {
  // Has to run before the record is replaced, because ClaimPrize reads the old one. For a past
  // weekend it also resets the index that NewWager picks by.
  OwedGifts::Book([this] { return ClaimPrize(); });  // of a weekend whose end the player hasn't seen
  EventData = NewWager();
  TotalAttempts = 0;
  ScheduleNotifications();
  ShowEventPopUp();
  SaveData();
  QivFirebaseAnalytics::SendWagerStartHit();
}

void WagerEventManager::ShowEventPopUp() {
  IsPopupDue = false;
  const auto parent = ShowAdPopup::Instance()->WagerPopUpParent;
  OpenPopup<WagerEventPopup>(PopUpAssetLoader::GetEventPopUp(WAGER_EVENT_POPUP), parent)->Show();
}

void WagerEventManager::ShowEventInfoPopUp(const Action<>& onClose) {
  const auto parent = ShowAdPopup::Instance()->WagerPopUpParent;
  OpenPopup<WagerInfoPopup>(PopUpAssetLoader::GetEventPopUp(WAGER_INFO_POPUP), parent)->Show(onClose);
}

bool WagerEventManager::IsWagerWeekend() const { return EventData && (EventData->StartTime - Now()).Days() > 7; }

// Half of what the newest 20 levels have brought, within limits.
int WagerEventManager::EntryCost() const {
  constexpr int levels = 20, least = 15, most = 500;
  const int newest = UnlockManager::MaxLevelUnlocked();
  int earned = 0;
  // With level 50 as the newest, levels 31 to 50 count; with level 7, only 1 to 7.
  for (int level = std::max(newest - levels + 1, 1); level <= newest; level++) {
    earned = AddAmounts(earned, ItemManager::Instance()->GetEarningByLevel(level));
  }
  // The limits apply before the conversion to gems: earnings of 90 give 45, 10 give 5 and so 15,
  // 2000 give 1000 and so 500, each times gemsPerCoin.
  return gemsPerCoin * std::clamp(earned / 2, least, most);
}

Shared<WagerEventData> WagerEventManager::NewWager() const {
  const auto selected = static_cast<size_t>(CurrentSelectedIndex);
  // Index 0 gives 5 levels for twice the stake, index 1 gives 8 for four times. An index outside
  // the tables makes at() throw.
  return MakeShared<WagerEventData>(MAXLEVELS.at(selected), MULTIPLIERS.at(selected), EntryCost());
}

// The next event begins with the short run again.
void WagerEventManager::EndEvent() {
  CurrentSelectedIndex = 0;
  EventData->EndNow();
  // Planned after EndNow, when TimeLeft is already zero, so the reminders no longer count on the
  // old end.
  ScheduleNotifications();
  SaveData();
}

// --- calls back to the game

static Reminder::Schedule WagerMessage(Localization::rowIds message) {
  return [message](LocalNotifications& phone, int delay, Reminder::Posted posted) {
    phone.ScheduleWager(delay, TextStrings::Get(message), posted);
  };
}

void WagerEventManager::ScheduleNotifications() {
  for (Reminder* reminder : {&startReminder, &almostOverReminder, &endReminder}) reminder->Plan();
}

// Whoever has played it hears of the next one.
Reminder::Call WagerEventManager::NextEventCall() const {
  if (!EventData || !IsOpenToPlayer()) return {};
  // IsLive needs a time strictly after midnight, so one second past is the first full second that
  // fits.
  const DateTime start = QivExtensions::NextDay(Now(), Weekday::Saturday).Date().AddSeconds(1);
  return {start - Now(), WagerMessage(Localization::ID_WAGER_NOTIF_BEGUN), 60};
}

Reminder::Call WagerEventManager::AlmostOverCall() const {
  // With ten hours left the delay is four hours; below six hours left it turns negative.
  return {TimeLeft() - TimeSpan::FromHours(6), WagerMessage(Localization::ID_WAGER_NOTIF_ALMOSTOVER), 60};
}

Reminder::Call WagerEventManager::EndCall() const {
  return {TimeLeft(), WagerMessage(Localization::ID_WAGER_NOTIF_ENDED)};
}

// --- pauses, and what comes after a run

static constexpr double coolDownHours = 2;

void WagerEventManager::SetCoolDown() {
  EventData->SetOnCoolDown(Now().AddHours(coolDownHours));
  SaveData();
}

void WagerEventManager::ShortenWaits() {
  if (!EventData) return;
  // Worked out before the condition below, where || would skip it whenever the pause was
  // shortened.
  const bool isEarly = QivEventManager::BeginNow(EventData->StartTime, EventData->EndTime, Now());
  if (QivEventManager::Shorten(EventData->CoolDown, coolDownHours, Now()) || isEarly) SaveData();
}

// Stays true after the date has passed, until someone resets it. WagerEventPopup compares the date
// with the clock to end the pause.
bool WagerEventManager::OnCoolDown() const { return EventData && EventData->CoolDown != DateTime::Min(); }

// Once in each pause.
void WagerEventManager::WatchVideo(const Action<>& onComplete) {
  if (!VideoOffer::CanStart()) return;
  const auto claim = []() -> OwedGifts::Prize {
    const auto wager = Instance();
    // The pause may have ended while the video ran; then there is nothing left to skip.
    if (!wager->OnCoolDown()) return {};
    CanSkipCoolDown = false;
    wager->EventData->SetOnCoolDown(DateTime::Min());
    if (wager->CanStartNextWager()) wager->StartNextWager();
    // StartNextWager doesn't save once the event is over, so the cleared pause is stored here in
    // any case.
    wager->SaveData();
    return {};
  };
  const auto failure = [] { QivToast::Instance()->Show(TextStrings::Get(Localization::ID_NO_ADS2), 4); };
  AdvManager::Instance()->ShowRewardedVideo(
      AdPlacement("WAGER_COOLDOWN_SKIP"), claim, [onComplete](const OwedGifts::Prize&) { onComplete(); }, failure);
}

bool WagerEventManager::CanStartNextWager() const {
  return CurrentSelectedIndex + 1 < static_cast<int>(MAXLEVELS.size());
}

void WagerEventManager::IncreaseWagerIndex() {
  // Wraps around: from 0 to 1, and from 1 back to 0.
  CurrentSelectedIndex = (CurrentSelectedIndex + 1) % static_cast<int>(MAXLEVELS.size());
}

// None follows once the weekend is over.
void WagerEventManager::StartNextWager() {
  if (!IsEventLive()) return;
  // NewWager reads the index, so it must move first.
  IncreaseWagerIndex();
  EventData = NewWager();
  // Only the first run of an event shows the introduction.
  EventData->IntroShowed = true;
  SaveData();
}

OwedGifts::Prize WagerEventManager::ClaimPrize() {
  // After a claim the record is a new run or marked as ended, so a second call finds no prize.
  if (!EventData || !EventData->HasPrize()) return {};
  // Read before StartNextWager puts another record in its place.
  const int coins = EventData->Prize();
  if (IsEventLive() && CanStartNextWager()) {
    StartNextWager();
  } else {
    EndEvent();
  }
  QivFirebaseAnalytics::SendWagerCoinsCollected(coins, GetCurrentMultiplier());
  return {MakeShared<GiftReward>(GiftType::GEMS, coins, ReasonLabel::WagerEvent)};
}

std::string WagerEventManager::GetCurrentMultiplier() const {
  const auto selected = static_cast<size_t>(CurrentSelectedIndex);
  return selected < MULTIPLIERS.size() ? std::to_string(MULTIPLIERS[selected]) + "x" : "";
}
