/*
 * Runs Santa's workshop from its start to its end around one stored record. Snowballs raise a
 * capped total, the total unlocks tiers, and CollectReward hands out each unlocked tier once. The
 * update loop sends the remaining time to listeners while the event is live; after its end it
 * books the presents left over, ends the event and drops the record. Reminders keep their numbers
 * in the same record, so it has to exist before they are planned and until they are cancelled.
 */
#include "events/workshop/SantaWorkshopManager.h"

#include "analytics/notifications/LocalNotifications.h"
#include "config/UnlockManager.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/base/Random.h"
#include "events/timed/Countdown.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

DateTime SantaWorkshopManager::Now() { return QivUnbiasedTime::Now(); }

void SantaWorkshopManager::Init() { playerProgress.Load(); }

// --- the event

// Whoever has all presents waits for the next year.
bool SantaWorkshopManager::CanStartEvent() const {
  if (UnlockManager::MaxLevelUnlocked() <= UnlockManager::SANTA_WORKSHOP_UNLOCK_LEVEL) return false;
  if (playerProgress && !playerProgress->IsEventOver()) return false;
  const DateTime now = Now();
  // Both ends count: from the start of 5 December up to midnight at the start of 19 December.
  return EventStartDate() <= now && now <= EventEndDate();
}

void SantaWorkshopManager::StartEvent() {
  // Comes first, because reminders are planned from the record's EndTime and store their numbers
  // in it. A late start still ends on the common date: whoever starts on 12 December has at most
  // seven days.
  playerProgress = MakeShared<SW_PlayerProgress>(Now(), EventEndDate());
  Save();
  ShowSantaWorkshopInfoUI();
  for (Reminder& reminder : reminders) reminder.Plan();
}

// Leaves the record in place. When the last present is taken early, it stays until EndTime and so
// keeps CanStartEvent from starting the workshop again.
void SantaWorkshopManager::EndEvent() {
  for (Reminder& reminder : reminders) reminder.Cancel();
  OnEventEnd->Raise();
}

// Also the workshop itself: one of a later December would last until then.
void SantaWorkshopManager::ShortenWaits() {
  if (!playerProgress) return;
  const DateTime now = Now();
  DateTime& lastSnowballs = playerProgress->lastRewardCollectTime;
  const bool isShorter = QivEventManager::Shorten(playerProgress->EndTime, EventDurationInDays * 24, now);
  if (lastSnowballs <= now && !isShorter) return;
  // A stamp in the future, left by a clock that was ahead, would hold back the daily snowballs
  // until that day; pulled back to now, it holds them only until tomorrow.
  lastSnowballs = std::min(lastSnowballs, now);
  Save();
}

void SantaWorkshopManager::QivUpdate() {
  if (IsEventLive()) return OnTimeUpdate->Raise(Countdown::Text(playerProgress->GetRemainingTime()));
  // With all presents taken the event isn't live but may not be over either; then there is nothing
  // to do yet.
  if (!playerProgress || !playerProgress->IsEventOver()) return;
  for (int tier = 0; tier < std::ssize(rewardTiers); tier++) {
    OwedGifts::Book([this, tier] { return CollectReward(tier); });  // the player hasn't come for it
  }
  EndEvent();
  // Dropped last, since CollectReward and the reminders' stored numbers need the record.
  playerProgress = nullptr;
  Save();
}

// --- snowballs

void SantaWorkshopManager::CollectSnowBalls(int count) {
  // Cuts the gain at the cap: with 295 snowballs, a gain of 10 counts as 5, and at 300 as 0.
  SnowBallCollectedInLastMatch = std::min(count, MaxSnowBalls - TotalSnowBallsCollected());
  if (!playerProgress) return;
  playerProgress->totalSnowballsCollected += SnowBallCollectedInLastMatch;
  UnlockReward();
  Save();
}

// The gift only shows them.
bool SantaWorkshopManager::GiveDailyReward() {
  // Compares dates, not hours: after a gift at 23:50 the next one is due at midnight.
  if (!IsEventLive() || playerProgress->lastRewardCollectTime.Date() >= Now().Date()) return false;
  // Stamped before CollectSnowBalls, whose save then stores the date and the snowballs together.
  playerProgress->lastRewardCollectTime = Now();
  CollectSnowBalls(DailyBonusSnowballs);
  GiftManager::Instance()->GiveGift(
      MakeShared<GiftReward>(GiftType::SNOWBALL, DailyBonusSnowballs, ReasonLabel::SantaWorkshopDailyReward));
  return true;
}

// --- presents

// No gain of snowballs is large enough for two at once.
void SantaWorkshopManager::UnlockReward() {
  const int tier = CurrentUnlockedTier() + 1;
  // Once tier 3 is reached the next would be 4, past the end of rewardTiers.
  if (tier < 0 || tier >= std::ssize(rewardTiers)) return;
  if (TotalSnowBallsCollected() < rewardTiers[static_cast<size_t>(tier)]) return;
  playerProgress->currentUnlockedTier = tier;
  if (!IsRewardUnlockedAtTier(tier)) playerProgress->unLockedRewardsTiers.push_back(tier);
  Save();
}

bool SantaWorkshopManager::IsRewardUnlockedAtTier(int tier) const {
  return playerProgress && playerProgress->unLockedRewardsTiers.Contains(tier);
}

bool SantaWorkshopManager::IsRewardCollectedAtTier(int tier) const {
  return playerProgress && playerProgress->collectedRewardsTiers.Contains(tier);
}

bool SantaWorkshopManager::AnyRewardAvailable() const {
  for (int tier = 0; tier < std::ssize(rewardTiers); tier++) {
    if (IsRewardUnlockedAtTier(tier) && !IsRewardCollectedAtTier(tier)) return true;
  }
  return false;
}

OwedGifts::Prize SantaWorkshopManager::CollectReward(int tier) {
  if (!IsRewardUnlockedAtTier(tier) || IsRewardCollectedAtTier(tier)) return {};
  // The tier is marked and saved before the prize is returned, so a second call for it gets
  // nothing. Refresh comes after that, so listeners such as the button already see it as taken.
  playerProgress->collectedRewardsTiers.push_back(tier);
  playerProgress->IsAllRewardsCollected = playerProgress->collectedRewardsTiers.size() >= rewardTiers.size();
  Save();
  Refresh->Raise();
  if (playerProgress->IsAllRewardsCollected) EndEvent();
  return SW_Constants::SW_Rewards(tier);
}

// --- calls back to the game

// Their numbers stand in the record, one after the other.
Reminder SantaWorkshopManager::MakeReminder(int lastDay) {
  const auto place = static_cast<size_t>(lastDay - 1);
  const auto storedId = [this, place] {
    return playerProgress && place < playerProgress->NotificationIds.size() ? playerProgress->NotificationIds[place]
                                                                            : 0;
  };
  const auto storeId = [this, place](int id) {
    if (!playerProgress) return;
    List<int>& ids = playerProgress->NotificationIds;
    if (place >= ids.size()) ids.resize(place + 1);
    ids[place] = id;
    Save();
  };
  return {[this, lastDay] { return LastDaysCall(lastDay); }, storedId, storeId};
}

// At some hour of daylight, and not on the very day on which it is planned.
Reminder::Call SantaWorkshopManager::LastDaysCall(int lastDay) const {
  constexpr int firstHour = 10, lastHour = 16;
  if (!IsEventLive()) return {};
  // Counted back from the end: with EndTime on 19 December, lastDay 5 gives the 14th and lastDay 1
  // the 18th. A player who starts on the 14th gets no call for day 5, but still those for the 15th
  // to the 18th.
  const DateTime day = playerProgress->EndTime.AddDays(-lastDay).Date();
  if (day <= Now().Date()) return {};
  const auto schedule = [](LocalNotifications& phone, int delay, Reminder::Posted posted) {
    phone.ScheduleSantaWorkshop(TextStrings::Get(Localization::ID_SANTA_WORKSHOP_NOTIFICATION1), delay, posted);
  };
  // The delay runs from now to the chosen hour of that day; the check above keeps it positive.
  return {day.AddHours(Random::Range(firstHour, lastHour + 1)) - Now(), schedule};
}

// --- popups

void SantaWorkshopManager::ShowSantaWorkshopInfoUI() {
  const auto prefab = PopUpAssetLoader::GetSantaWorkshopInfoPopUp(SantaWorkshopInfoPopUp);
  OpenPopup(infoPopup, prefab, ShowAdPopup::Instance()->UIParent);
}

void SantaWorkshopManager::ShowSantaWorkshopHowToPlay() {
  // A popup that is already there is moved to the end of its siblings.
  if (howToPlayPopup) howToPlayPopup->SetLastSibling();
  const auto prefab = PopUpAssetLoader::GetSantaWorkshopHowToPlayPopUp(SantaWorkshopHowToPlay);
  OpenPopup(howToPlayPopup, prefab, ShowAdPopup::Instance()->UIParent);
}

void SantaWorkshopManager::ShowSantaWorkshopRewardsUI() {
  const auto prefab = PopUpAssetLoader::GetSantaWorkshopInfoPopUp(SantaWorkshopRewards);
  OpenPopup(rewardsPopup, prefab, ShowAdPopup::Instance()->UIParent);
}
