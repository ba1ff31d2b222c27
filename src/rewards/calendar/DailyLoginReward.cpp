#include "rewards/calendar/DailyLoginReward.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/world/Scenes.h"
#include "rewards/calendar/DailyLoginRewardsPopUp.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

COMPONENT(DailyLoginReward, Component) {}

COMPONENT(DailyLoginRewardsBtn, QivButtonInteractable) { FIELDS(popup); }

bool DailyLoginReward::IsRewardReady() {
  return UnlockManager::MaxLevelUnlocked() >= UnlockManager::DAILY_LOGIN_UNLOCK_LEVEL() &&
         GetTimeLeftForNextReward().TotalSeconds() < 0;
}

TimeSpan DailyLoginReward::GetTimeLeftForNextReward() {
  return QivObscuredPrefs::GetDate(PP_KEY_REWARD_READY_TIME) - QivUnbiasedTime::UtcNow();
}

bool DailyLoginReward::ShowIfReady() {
  const auto calendar = Scenes::FindFirst<DailyLoginReward>();
  if (!calendar || !IsRewardReady()) return false;
  calendar->Show();
  return true;
}

// The day may turn out to be a later one when a slow site has answered. Until a date is sure it ends no week.
void DailyLoginReward::NoteVisit() {
  constexpr const char *lastVisitKey = "DailyLoginReward.LastVisit", *lastTimeKey = "DailyLoginReward.LastVisitTime";
  QivUnbiasedTime::DateConfirmed->AddOnce(&DailyLoginReward::NoteVisit);
  QivUnbiasedTime::TimeCaughtUp->AddOnce(&DailyLoginReward::NoteVisit);
  const int today = QivExtensions::GetDayCount(QivUnbiasedTime::Now());
  // Whoever flies east loses a day on the way, but there it was a later one already when he played last.
  const int lastHere = QivExtensions::GetDayCount(QivObscuredPrefs::GetDate(lastTimeKey).ToLocal());
  const int last = std::max(Preferences::GetInt(lastVisitKey, 0), lastHere);
  // Older versions have noted no visits, only when the next gift was ready.
  const bool hasMissedADay = last > 0 ? today > last + 1 : GetTimeLeftForNextReward().TotalDays() <= -1;
  if (hasMissedADay && QivUnbiasedTime::IsDateConfirmed()) Preferences::SetInt(PP_KEY_CURRENT_DAY_OF_WEEK, 1);
  Preferences::SetInt(lastVisitKey, today);
  QivObscuredPrefs::SetDate(lastTimeKey, QivUnbiasedTime::UtcNow());
}

void DailyLoginReward::ShortenWaits() {
  constexpr int hoursOfADay = 24;
  DateTime ready = QivObscuredPrefs::GetDate(PP_KEY_REWARD_READY_TIME);
  if (QivEventManager::Shorten(ready, hoursOfADay)) QivObscuredPrefs::SetDate(PP_KEY_REWARD_READY_TIME, ready);
}

void DailyLoginReward::Show() {
  OpenPopup(dailyLoginRewardsPop, PopUpAssetLoader::GetPopUp2(POPUP_NAME), gameObject)->Show();
}

void DailyLoginRewardsBtn::OnClick() {
  QivButtonInteractable::OnClick();
  popup->Show();
}
