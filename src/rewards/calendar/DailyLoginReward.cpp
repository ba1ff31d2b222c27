#include "rewards/calendar/DailyLoginReward.h"

#include "config/UnlockManager.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/world/Scenes.h"
#include "rewards/calendar/DailyLoginRewardsPopUp.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

COMPONENT(DailyLoginReward, Component) {}

COMPONENT(DailyLoginRewardsBtn, QivButtonInteractable) { members("popup", &DailyLoginRewardsBtn::popup); }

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

void DailyLoginReward::Show() {
  OpenPopup(dailyLoginRewardsPop, PopUpAssetLoader::GetPopUp2(POPUP_NAME), gameObject)->Show();
}

void DailyLoginRewardsBtn::OnClick() {
  QivButtonInteractable::OnClick();
  popup->Show();
}
