/*
 * Runs one timed event on a stored record: it opens the window, counts the keys, plans two
 * reminders and answers questions about the state. Init loads the record or saves a blank one, and
 * CheckForEvent replaces it once the window and the pause after it are over. Keys found in a level
 * are first counted in memory only. AddKeysForCurrentLevel moves them into the record, and the
 * caller then clears the level's count.
 */
#include "events/keyrush/LiveEventManager.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/thief/CatchTheThiefController.h"
#include "map/MapFlow.h"

void LiveEventManager::Init() {
  QivSingleton::Init();
  LoadFromLocal();
}

void LiveEventManager::LoadFromLocal() {
  LiveEventData.Load();
  if (LiveEventData) return;
  // A blank record has the kind None, which canShowNextEvent takes as free for a new event.
  LiveEventData = MakeShared<LiveEventModel>();
  SaveLocal();
}

// --- the event

void LiveEventManager::CheckForEvent() {
  constexpr int lastLevelWithout = 110;
  // Level 111 is the first that lets an event start.
  if (UnlockManager::MaxLevelUnlocked() <= lastLevelWithout || !canShowNextEvent()) return;
  if (!QivUnbiasedTime::HasCaughtUp()) return;  // the next dialog asks again
  // This can be null when no event is due today, and the next check then tries again. A new record
  // starts with an empty chest, so keys left in the old one end here.
  LiveEventData = GenerateLiveEvent();
  SaveLocal();
  ScheduleNotifications();
}

bool LiveEventManager::canShowNextEvent() const {
  // A window of 24 hours with its pause of one day frees the next start 48 hours after its own.
  return !LiveEventData || LiveEventData->CurrentEvent == LiveEvent::None ||
         LiveEventData->GetNextEventStartTime() < QivUnbiasedTime::UtcNow();
}

// Only on some of the days on which the player has played, and not to those who have only begun.
Shared<LiveEventModel> LiveEventManager::GenerateLiveEvent() {
  constexpr int firstDay = 10;
  constexpr int lastDigits[] = {0, 1, 3, 5, 7, 9};
  constexpr int leastHours = 24, mostHours = 30;
  if (!IsKeyRushAvailableInConfig()) return nullptr;
  if (!CoinBonanzaManager::HasInstance() || CoinBonanzaManager::Instance()->IsEventLive()) return nullptr;
  // A tester's day count, if above 0, replaces the real one and skips the firstDay limit, but
  // still has to pass the test of the last digit.
  int64_t day = QivTesterTool::IsTester() ? *EnhancedDebugTool::uniqueDays : 0;
  if (day <= 0) {
    day = LocalAnalytics::HasData() ? LocalAnalytics::Instance()->LocalData()->NumUniqueDays : 0;
    if (day < firstDay) return nullptr;
  }
  // Days 10, 11 and 13 pass, while 12 and 14 don't.
  if (!std::ranges::count(lastDigits, day % 10)) return nullptr;
  // The length is passed in minutes, from 1440 for 24 hours to 1800 for 30.
  return StartLiveEvent(LiveEvent::KeyRush, 60 * Random::Range(leastHours, mostHours + 1));
}

Shared<LiveEventModel> LiveEventManager::StartLiveEvent(LiveEvent kind, double minutes) {
  return MakeShared<LiveEventModel>(QivUnbiasedTime::UtcNow(), TimeSpan::FromMinutes(minutes), TimeSpan::FromDays(1),
                                    kind);
}

Shared<LiveEventModel> LiveEventManager::ResetLiveEvent() {
  const DateTime now = QivUnbiasedTime::UtcNow();
  const LiveEvent kind = GetPossibleEvent();
  if (!LiveEventData || kind == LiveEvent::None || LiveEventData->GetNextEventStartTime() >= now) return nullptr;
  const TimeSpan day = TimeSpan::FromDays(1);
  // A draw of 100 leaves 1340 of the day's 1440 minutes. The keys in the chest stay, but the
  // target goes back to 3.
  LiveEventData->ResetLiveEventData(now, day - TimeSpan::FromMinutes(Random::Range(65, 135)), day, kind);
  return LiveEventData;
}

bool LiveEventManager::IsKeyRushAvailableInConfig() { return QivFireConfig::ENABLE_KEYRUSH(); }

void LiveEventManager::SetTestEvents(LiveEvent kind) {
  // Goes past the checks of level, config and day, and replaces the whole record with its keys.
  LiveEventData = StartLiveEvent(kind, 30);
  SaveLocal();
}

void LiveEventManager::AddKeysForCurrentLevelforTesting() {
  if (!LiveEventData) return;
  LiveEventData->KeysCollected += 5;
  SaveLocal();
}

LiveEvent LiveEventManager::GetCurrentLiveEvent() const {
  // A player who takes no part gets None here, while IsEventLive looks only at the window and can
  // still say yes.
  return IsParticipatingEvents && LiveEventData ? LiveEventData->CurrentEvent : LiveEvent::None;
}

bool LiveEventManager::CanShowEventrushUI() const {
  return IsEventLive() && IsKeyRushAvailableInConfig() && UnlockManager::MaxLevelUnlocked() == MapFlow::QueuedLevel;
}

void LiveEventManager::SetIntroShowTrue() {
  LiveEventData->IsIntroShown = true;
  SaveLocal();
}

void LiveEventManager::SetCurrentEventRating(bool isRated) {
  if (!LiveEventData) return;
  // Find leads to an entry that exists, so a kind without one isn't added and its rating is
  // dropped.
  if (bool* rated = LiveEventData->EventRated.Find(GetCurrentLiveEvent())) *rated = isRated;
  SaveLocal();
}

bool LiveEventManager::IsCurrentEventRated() const {
  // No record or no entry counts as rated.
  return !LiveEventData || LiveEventData->EventRated.Get(GetCurrentLiveEvent(), true);
}

// The record of a player who has had none lies at the end of all time.
void LiveEventManager::ShortenWaits() {
  if (!LiveEventData || LiveEventData->CurrentEvent == LiveEvent::None) return;
  const DateTime now = QivUnbiasedTime::UtcNow();
  if (LiveEventData->CurrentEventStartTime <= now) return;
  // The length stays, so the end and the next start move forward with it.
  LiveEventData->CurrentEventStartTime = now;
  SaveLocal();
}

std::string LiveEventManager::GetLiveEventParameterNamesForAnalytics() {
  std::string names;
  if (HasInstance() && Instance()->IsEventLive()) names += "KeyRush";
  if (CoinBonanzaManager::HasInstance() && CoinBonanzaManager::Instance()->IsEventLive()) names += "+CoinBonanza";
  if (CatchTheThiefController::HasInstance() && CatchTheThiefController::Instance()->IsEventLive()) {
    names += "+CatchThief";
  }
  if (LoveTaleHandler::HasInstance() && LoveTaleHandler::Instance()->IsLoveTaleEventLive()) names += "+LoveTale";
  return names;
}

// --- its keys

int LiveEventManager::GetKeysCollected() const { return HasKeyRush() ? LiveEventData->KeysCollected : 0; }

int LiveEventManager::KeysPerLevel() { return QivRandom::pickRandom(2, 3); }

void LiveEventManager::SetKeysTargetForCurrentLevel() {
  // What the chest still lacks caps the draw: with 5 keys of 6 the target is 1, whichever number
  // KeysPerLevel picks. The record must exist.
  KeysTargetForCurrentLevel = std::min(KeyTarget() - LiveEventData->KeysCollected, KeysPerLevel());
}

void LiveEventManager::IncrementKeys() {
  if (HasKeyRush()) KeysCollectedInCurrentLevel++;
}

void LiveEventManager::AddKeysForCurrentLevel() {
  // The level's count isn't cleared here, so a second call without
  // ResetKeysCollectedForCurrentLevel would add the same keys again.
  LiveEventData->KeysCollected += KeysCollectedInCurrentLevel;
  SaveLocal();
}

void LiveEventManager::ResetKeyRush() {
  if (!HasKeyRush()) return;
  LiveEventData->KeysCollected = 0;
  // This also saves the emptied chest. After a target of 3 the next is 6, and keys beyond the old
  // target aren't carried over.
  IncrementKeyTarget();
}

void LiveEventManager::IncrementKeyTarget() {
  constexpr int moreKeys = 3;
  if (!HasKeyRush()) return;
  LiveEventData->KeyTarget += moreKeys;
  SaveLocal();
}

// --- calls back to the game

// In the morning of the last day, or in the evening of one that ends late.
static DateTime GetEventOnGoingNotificationTime(DateTime end) {
  constexpr int evening = 19;
  const DateTime local = end.ToLocal();
  // An end at 15:00 local time gives 8:00 that day, and one at 22:00 gives 20:00. An end at 7:00
  // gives 8:00, which is too late, and LastDayCall drops it.
  return local.Date().AddHours(local.Hour() < evening ? 8 : 20).ToUtc();
}

constexpr int tooSoonToRemind = 1799;  // seconds

void LiveEventManager::ScheduleNotifications() {
  onGoingReminder.Plan();
  endReminder.Plan();
}

Reminder::Call LiveEventManager::LastDayCall() const {
  // Has to come first, as the end time is read from a record that may be missing.
  if (!IsKeyRushLive()) return {};
  const DateTime time = GetEventOnGoingNotificationTime(GetLiveEventEndTime());
  // A call that would fall on or after the last-hour reminder is left out. For an end at 21:00
  // both would come at 20:00.
  if (time >= LastHour()) return {};
  return {time - QivUnbiasedTime::UtcNow(), &LocalNotifications::ScheduleCrownRushOnGoing, tooSoonToRemind};
}

// While there is still something to win.
Reminder::Call LiveEventManager::LastHourCall() const {
  if (!IsKeyRushLive()) return {};
  return {LastHour() - QivUnbiasedTime::UtcNow(), &LocalNotifications::ScheduleCrownRushEnd, tooSoonToRemind};
}
