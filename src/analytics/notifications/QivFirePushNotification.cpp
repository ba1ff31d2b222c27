/*
 * Connects the game to push messages, keeps the device's token and holds one pushed reward in the
 * preferences. Rewards from the launch and from messages that arrive later both end in
 * HandleReward, which stores the new one and passes a displaced gift to OwedGifts. TakeShown
 * settles the account once a popup has given a gift, looking in both places. RefreshPause runs
 * Initialize again when its event is ready, so Initialize must bear being repeated.
 */
#include "analytics/notifications/QivFirePushNotification.h"

#include "analytics/notifications/NotificationRewards.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/base/Strings.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "rewards/RewardPopupData.h"
#include "rewards/admin/AdminGiftChecker.h"
#include "services/Services.h"

void QivFirePushNotification::Initialize() {
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &QivFirePushNotification::RefreshPause);
  PushToken = Preferences::GetText(PUSH_TOKEN);
  // Listeners get the stored token at once, without waiting for the service to answer the request
  // below.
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
  // Set before the event is raised, so that a listener reading PushToken finds the new one.
  PushToken = token;
  Preferences::SetText(PUSH_TOKEN, token);
  PushTokenLoaded->Raise(token);
}

void QivFirePushNotification::OnMessageReceived(const PushMessages::Data& message) {
  for (const auto& [key, value] : message) QivLog::Warn("Push message: " + key + " = " + value);
  for (const auto& [key, value] : message) {
    // The two keys are checked independently, so one message can bring both an admin gift and a
    // reward.
    if (SameIgnoringCase(key, ADMIN_GIFT_KEY)) AdminGiftChecker::Instance()->ReceivedPushAdminGift(value);
    if (SameIgnoringCase(key, REWARD)) HandleReward(value);
  }
}

namespace {

List<Shared<GiftReward>> GiftsOf(const std::string& stored) {
  List<Shared<GiftReward>> gifts;
  // Locked boosts are swapped before the gifts are made. HandleReward and TakeShown both come
  // through here, so what is owed and what is looked up are built the same way.
  const auto data = QivJsonConvert::DeserializeObject<RewardPopupData>(RewardsSwapToGems::Check(stored));
  for (const auto& [type, count] : data.rewards) {
    gifts.push_back(MakeShared<GiftReward>(type, count, ReasonLabel::Notification));
  }
  return gifts;
}

}  // namespace

// One waits at a time. A gift that gives way to the next is owed, but the same message may come twice.
void QivFirePushNotification::HandleReward(const std::string& reward) {
  const auto data = NotificationRewardExtractor::ProcessRewardString(reward);
  if (!data || !data->IsWorthKeeping()) return;
  // Must be read before the next line overwrites it. If a chest with 3 BOMB waits and "Inventory:
  // 5 GEMS" comes, the gems wait from now on and the 3 BOMB are owed.
  const std::string waiting = Preferences::GetText(NotificationInGameReward);
  QivJsonConvert::SerializeObscuredPrefs(NotificationInGameReward, data);
  // The new reward is compared in its stored form, as waiting is. A displaced challenge is
  // dropped, not owed.
  if (waiting.empty() || waiting == Preferences::GetText(NotificationInGameReward) || IsChallenge(waiting)) return;
  OwedGifts::Add(GiftsOf(waiting));
}

// A newer message may have come while the popup was open: then the gift is owed already.
void QivFirePushNotification::TakeShown(const std::string& stored) {
  if (Preferences::GetText(NotificationInGameReward) == stored) return ClearReward();
  for (const auto& gift : GiftsOf(stored)) {
    // Read anew for each gift, because the Remove before may have changed the list. One gift takes
    // away at most one equal entry.
    const auto owed = OwedGifts::All();
    const auto same = std::ranges::find(owed, gift->ToText(), [](const auto& one) { return one->ToText(); });
    if (same != owed.end()) OwedGifts::Remove(**same);
  }
}

bool QivFirePushNotification::IsChallenge(const std::string& stored) {
  return !stored.empty() && QivJsonConvert::DeserializeObject<RewardPopupData>(stored).isChallengeTask;
}

void QivFirePushNotification::ClearReward() { Preferences::Delete(NotificationInGameReward); }

void QivFirePushNotification::ClearChallenge() {
  if (IsChallenge(Preferences::GetText(NotificationInGameReward))) ClearReward();
}

void QivFirePushNotification::PushForTest(const std::string& reward) {
  QivLog::Dbg("Test: Push notification reward: " + reward);
  HandleReward(reward);
}
