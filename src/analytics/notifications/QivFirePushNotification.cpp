#include "analytics/notifications/QivFirePushNotification.h"

#include "analytics/notifications/NotificationRewards.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/base/Strings.h"
#include "rewards/admin/AdminGiftChecker.h"
#include "services/Services.h"

void QivFirePushNotification::Initialize() {
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &QivFirePushNotification::RefreshPause);
  PushToken = Preferences::GetText(PUSH_TOKEN);
  PushTokenLoaded->Raise(PushToken);
  const auto service = Service<PushMessages>::Get();
  service->RequestToken();
  service->MessageReceived.AddOnce(this, &QivFirePushNotification::OnMessageReceived);
  service->TokenReceived.AddOnce(this, &QivFirePushNotification::OnTokenReceived);
  QivEventManager::Instance()->ResetRegisterEventHours(INIT_MESSAGING_EVENT_NAME, INIT_MESSAGING_EVENT_HOURS);
  if (std::exchange(isLaunchHandled, true)) return;  // what started the game rewards once
  PushNotificationHandler::Init(REWARD, {this, &QivFirePushNotification::HandleReward});
}

void QivFirePushNotification::RefreshPause() {
  QivSingleton::RefreshPause();
  if (QivEventManager::Instance()->IsReady(INIT_MESSAGING_EVENT_NAME, true)) Initialize();
}

void QivFirePushNotification::OnTokenReceived(const std::string& token) {
  PushToken = token;
  Preferences::SetText(PUSH_TOKEN, token);
  PushTokenLoaded->Raise(token);
}

void QivFirePushNotification::OnMessageReceived(const PushMessages::Data& message) {
  for (const auto& [key, value] : message) QivLog::Warn("Push message: " + key + " = " + value);
  for (const auto& [key, value] : message) {
    if (SameIgnoringCase(key, ADMIN_GIFT_KEY)) AdminGiftChecker::Instance()->ReceivedPushAdminGift(value);
    if (SameIgnoringCase(key, REWARD)) HandleReward(value);
  }
}

void QivFirePushNotification::HandleReward(const std::string& reward) {
  const auto data = NotificationRewardExtractor::ProcessRewardString(reward);
  if (data) QivJsonConvert::SerializeObscuredPrefs(NotificationInGameReward, data);
}

void QivFirePushNotification::ClearReward() { Preferences::Delete(NotificationInGameReward); }

void QivFirePushNotification::PushForTest(const std::string& reward) {
  QivLog::Dbg("Test: Push notification reward: " + reward);
  HandleReward(reward);
}
