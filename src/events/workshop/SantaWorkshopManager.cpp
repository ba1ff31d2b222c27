#include "events/workshop/SantaWorkshopManager.h"

#include "analytics/notifications/LocalNotifications.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivUnbiasedTime.h"
#include "events/timed/Countdown.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

DateTime SantaWorkshopManager::Now() { return QivUnbiasedTime::Now(); }

void SantaWorkshopManager::Init() {
  playerProgress.Load();
  ScheduleNotifications();
}

// --- the event

// Whoever has all presents waits for the next year.
bool SantaWorkshopManager::CanStartEvent() const {
  if (UnlockManager::MaxLevelUnlocked() <= UnlockManager::SANTA_WORKSHOP_UNLOCK_LEVEL) return false;
  if (playerProgress && !playerProgress->IsEventOver()) return false;
  const DateTime now = Now();
  return EventStartDate() <= now && now <= EventEndDate();
}

void SantaWorkshopManager::StartEvent() {
  playerProgress = MakeShared<SW_PlayerProgress>(Now(), EventEndDate());
  Save();
  ShowSantaWorkshopInfoUI();
  ScheduleNotifications();
}

void SantaWorkshopManager::EndEvent() {
  CancelNotifications();
  OnEventEnd->Raise();
}

void SantaWorkshopManager::QivUpdate() {
  if (IsEventLive()) return OnTimeUpdate->Raise(Countdown::Text(playerProgress->GetRemainingTime()));
  if (!playerProgress || !playerProgress->IsEventOver()) return;
  for (int tier = 0; tier < std::ssize(rewardTiers); tier++) {
    OwedGifts::Book([this, tier] { return CollectReward(tier); });  // the player hasn't come for it
  }
  EndEvent();
  playerProgress = nullptr;
  Save();
}

// --- snowballs

void SantaWorkshopManager::CollectSnowBalls(int count) {
  SnowBallCollectedInLastMatch = std::min(count, MaxSnowBalls - TotalSnowBallsCollected());
  if (!playerProgress) return;
  playerProgress->totalSnowballsCollected += SnowBallCollectedInLastMatch;
  UnlockReward();
  Save();
}

// The gift only shows them.
bool SantaWorkshopManager::GiveDailyReward() {
  if (!IsEventLive() || playerProgress->lastRewardCollectTime.Date() >= Now().Date()) return false;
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
  playerProgress->collectedRewardsTiers.push_back(tier);
  playerProgress->IsAllRewardsCollected = playerProgress->collectedRewardsTiers.size() >= rewardTiers.size();
  Save();
  Refresh->Raise();
  if (playerProgress->IsAllRewardsCollected) EndEvent();
  return SW_Constants::SW_Rewards(tier);
}

// --- calls back to the game

// One on each of the last days that is still to come, at some hour of daylight.
void SantaWorkshopManager::ScheduleNotifications() {
  constexpr int lastDays = 5, firstHour = 10, lastHour = 16;
  if (!IsEventLive()) return;
  CancelNotifications();
  for (int left = lastDays; left > 0; left--) {
    const DateTime day = playerProgress->EndTime.AddDays(-left).Date();
    if (day > Now().Date()) RemindAt(day.AddHours(Random::Range(firstHour, lastHour + 1)));
  }
}

void SantaWorkshopManager::RemindAt(DateTime when) {
  const auto keep = [this](int id) {
    if (!playerProgress) return;
    playerProgress->NotificationIds.push_back(id);
    Save();
  };
  const auto message = QivRandom::pickRandom(Localization::ID_SANTA_WORKSHOP_NOTIFICATION1,
                                             Localization::ID_SANTA_WORKSHOP_NOTIFICATION2);
  const auto schedule = [message](LocalNotifications& phone, int delay, Reminder::Posted posted) {
    phone.ScheduleSantaWorkshop(TextStrings::Get(message), delay, posted);
  };
  reminders.emplace_back([] { return 0; }, keep).Plan(when - Now(), schedule);
}

// Those that are posted stand in the record; the others are cancelled as soon as they get their number.
void SantaWorkshopManager::CancelNotifications() {
  for (Reminder& reminder : reminders) reminder.Cancel();
  if (!playerProgress) return;
  for (const int id : std::exchange(playerProgress->NotificationIds, {})) {
    LocalNotifications::Instance()->CancelLocalNotification(id);
  }
  Save();
}

// --- popups

void SantaWorkshopManager::ShowSantaWorkshopInfoUI() {
  const auto prefab = PopUpAssetLoader::GetSantaWorkshopInfoPopUp(SantaWorkshopInfoPopUp);
  OpenPopup(infoPopup, prefab, ShowAdPopup::Instance()->UIParent);
}

void SantaWorkshopManager::ShowSantaWorkshopHowToPlay() {
  if (howToPlayPopup) howToPlayPopup->SetLastSibling();
  const auto prefab = PopUpAssetLoader::GetSantaWorkshopHowToPlayPopUp(SantaWorkshopHowToPlay);
  OpenPopup(howToPlayPopup, prefab, ShowAdPopup::Instance()->UIParent);
}

void SantaWorkshopManager::ShowSantaWorkshopRewardsUI() {
  const auto prefab = PopUpAssetLoader::GetSantaWorkshopInfoPopUp(SantaWorkshopRewards);
  OpenPopup(rewardsPopup, prefab, ShowAdPopup::Instance()->UIParent);
}
