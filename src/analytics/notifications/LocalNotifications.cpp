/*
 * Asks for permission, then keeps one queue of messages to post and one of numbers to cancel, and
 * works through them step by step. A start, a long absence, a leap of the clock or a change by the
 * player makes a fresh plan due. PlanAfresh then cancels everything, raises the event on which
 * features queue theirs again, and adds its own. WorkOff serves the queues while the game runs,
 * and Leave empties them when the player goes. Working off begins only with the first plan, since
 * that plan cancels all that was posted before.
 */
#include "analytics/notifications/LocalNotifications.h"

#include <numeric>

#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/LocalNotificationTracker.h"
#include "analytics/notifications/QivLocalNotificationManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/device/QivLowMemoryTrigger.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivUnbiasedTime.h"
#include "core/time/UnbiasedTime.h"
#include "engine/app/Platform.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Time.h"
#include "monetization/offers/SaleManager.h"
#include "services/Services.h"
#include "services/notifications/NotificationCenter.h"
#include "social/Communicator.h"
#include "text/TextStrings.h"

namespace {

using Center = NotificationCenter;

constexpr const char* PP_KEY_NEXT_ID = "PP_KEY_NEXT_ID";
constexpr const char* PP_KEY_NOTIFICATION_ID_MAP = "PP_KEY_NOTIFICATION_ID_MAP";

constexpr const char* CHANNEL_GROUP = "Main";
constexpr const char* CHANNEL_ID = "qiv_blossara_bubbleshooter";
constexpr const char* CHANNEL_NAME = "QIV Notification Channel";
constexpr const char* CHANNEL_DESCRIPTION = "Generic notifications";

constexpr double patience = 10;           // with the answer about notifications, in seconds of game time
constexpr float secondsToWait = 3;        // between two posts
constexpr float secondsToFreshPlan = 10;  // from the start
constexpr double hoursToFreshPlan = 1;    // of absence
constexpr int lowEndMegabytes = 511;
constexpr float lowMemoryGap = 600;

const List<int> HOUR_GAP = {25, 48, 120, 350};
const List<int> SALE_HOUR_GAP = {23, 72};

Center& PhoneCenter() { return *Service<Center>::Get(); }

bool WantsNotifications() {
  const bool isDeleted = !*QivSingletonBase::CanSave;
  // Without stored settings the answer is yes. A game that may not save gets a no, whatever the
  // switch says.
  return !isDeleted && (!QivSetting::HasUserSetting() || QivSetting::Instance()->userSetting->notificationOn);
}

template <class T>
T TakeFirst(std::deque<T>& queue) {
  T first = std::move(queue.front());
  queue.pop_front();
  return first;
}

void CancelInAllWays(int id) {
  PhoneCenter().Cancel(id);
  PhoneCenter().CancelDisplayed(id);
  PhoneCenter().CancelScheduled(id);
}

void CancelByStatus(int id) {
  constexpr int lastWithoutStatus = 22;
  // Up to level 22 the status isn't asked and all three ways are tried; from 23 on just the one
  // that fits.
  if (Platform::Profile().apiLevel <= lastWithoutStatus) return CancelInAllWays(id);
  const Center::Status status = PhoneCenter().CheckStatus(id);
  if (status == Center::Status::Unknown) PhoneCenter().Cancel(id);
  if (status == Center::Status::Scheduled) PhoneCenter().CancelScheduled(id);
  if (status == Center::Status::Delivered) PhoneCenter().CancelDisplayed(id);
}

// On some phones only the question for the status fails.
void CancelDespiteErrors(int id) {
  try {
    CancelInAllWays(id);
  } catch (const std::exception& error) {
    QivLog::Error(std::string("Fallback notification cancel failed: ") + error.what());
  }
}

}  // namespace

void LocalNotifications::Init() {
  QivSingleton::Init();
  if (notificationIdMap.IsEmpty()) {
    notificationIdMap =
        QivJsonConvert::DeserializeObscuredPrefs<Dictionary<std::string, int>>(PP_KEY_NOTIFICATION_ID_MAP);
  }
  TextStrings::LanguageChanged->AddOnce(this, &LocalNotifications::ForceInit);
  QivUnbiasedTime::DateConfirmed->AddOnce(this, &LocalNotifications::ReplanAfterLeap);
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &LocalNotifications::ReplanAfterLeap);
  StartTask(Start());
}

Task<> LocalNotifications::Start() {
  const TaskHandle question = StartTask(AskPermission());
  // The player gets at most 10 seconds of game time. After that the question runs on in the
  // background while Start goes ahead, so a late answer is still recorded.
  co_await Until([question, end = Time::Game() + patience] { return !question.IsRunning() || Time::Game() >= end; });
  if (question.IsRunning()) QivIdentifiers::Instance()->GoOnWithoutNotificationPermission();
  PhoneCenter().RegisterGroup(CHANNEL_GROUP, "Main notifications");
  PhoneCenter().RegisterChannel({CHANNEL_ID, CHANNEL_NAME, CHANNEL_DESCRIPTION, CHANNEL_GROUP});
  // Before the fresh plan, which cancels through the same manager whose pending list CheckLaunch
  // reads.
  CheckLaunch();
  StartTask(PlanSoon());
}

// Once in the life of an installation. Other questions to the player wait for this one.
Task<> LocalNotifications::AskPermission() {
  if (QivIdentifiers::IsNotificationPermissionShown()) co_return;
  PhoneCenter().RequestPermission();
  co_await Until([] { return PhoneCenter().PermissionStatus() != Center::Permission::RequestPending; });
  const bool isAllowed = PhoneCenter().PermissionStatus() == Center::Permission::Allowed;
  while (!QivFireAnalyticsManager::HasInstance()) co_await Seconds(1);
  QivFireAnalyticsManager::Instance()->OnceFirebaseReady(
      [isAllowed] { QivFirebaseAnalytics::LogNotificationPermission(isAllowed ? "granted" : "denied"); });
  // Set last, so a start that ends before the answer asks again next time.
  QivIdentifiers::SetNotificationPermissionShown(true);
}

// A tap on one of the game's notifications may have started it.
void LocalNotifications::CheckLaunch() {
  const std::optional<int> tapped = PhoneCenter().OpenedBy();
  if (!tapped) return;
  const auto pending = QivLocalNotificationManager::Instance();
  const auto& sent = pending->LoadPendingNotifications(true);
  if (std::none_of(sent.begin(), sent.end(), [&](const auto& one) { return one->id == *tapped; })) return;
  LocalNotificationTracker::Instance()->TrackClickedNotification(*tapped);
  pending->CancelLocalNotification(*tapped);
}

void LocalNotifications::ForceInit() {
  // Lets Leave plan even before the first plan of this start, so that the change isn't lost if the
  // player goes at once.
  hasChanged = true;
  Replan();
}

// The first plan is still to come at a start.
void LocalNotifications::Replan() {
  if (isWorkingOff) StartTask(PlanSoon());
}

// Features plan by the trusted clock. Nearly each return moves it by some minutes, which is no news.
void LocalNotifications::ReplanAfterLeap() {
  // Either direction counts: a leap of -90 minutes gives 1.5 and plans anew, one of 5 minutes
  // gives 0.08 and doesn't.
  if (std::abs(QivUnbiasedTime::LastLeap().TotalHours()) >= hoursToFreshPlan) Replan();
}

Task<> LocalNotifications::PlanSoon() {
  isFreshPlanDue = true;
  co_await Seconds(secondsToFreshPlan);
  co_await Until(&QivUnbiasedTime::HasCaughtUp);
  // Several requests end in one plan. If the clock has caught up, calls at 0 and 4 seconds lead to
  // a plan at 10, which clears the flag, and the second finds nothing to do at 14. Leave can clear
  // it in the same way.
  if (isFreshPlanDue) PlanAfresh();
}

// Whoever plays needs no reminder yet, so all of them move on from this moment. Each feature's Reminder hears of it and
// plans itself again.
void LocalNotifications::PlanAfresh() {
  // Cleared before the event is raised, because IsFreshPlanDue tells features that planning now is
  // pointless.
  isFreshPlanDue = false;
  CancelAllLocalNotifications();
  PlanOwn();
  // Not before: what was queued since the start would be cancelled with the rest.
  if (!std::exchange(isWorkingOff, true)) StartTask(WorkOff());
}

// Whoever stays away is missed, and hears of the next sales.
void LocalNotifications::PlanOwn() {
  // Comes before the check, so that what still waits is dropped also when notifications have just
  // been switched off.
  Withdraw(own);
  if (!WantsNotifications()) return;
  ScheduleMissYouNotifications(HOUR_GAP, own);
  ScheduleSaleNotifications(SaleManager::Instance()->GetFutureSales(SALE_HOUR_GAP), own);
}

void LocalNotifications::ScheduleDummyMissYouNotification() {
  ScheduleMissYouNotifications({1, 2, 3, 4}, {});
  ScheduleSaleNotifications(SaleManager::Instance()->GetFutureSales({1, 2}), {});
}

void LocalNotifications::ScheduleMissYouNotifications(const List<int>& hours, Scheduled onScheduled) {
  const auto messages = Communicator::GetMissYouNotificationMessage();  // in another order each time
  // The shorter list sets the count: with 3 messages the one for 350 hours is left out. A gap of
  // 25 hours becomes 90000 seconds.
  for (size_t i = 0; i < std::min(hours.size(), messages.size()); i++) {
    Add(Communicator::GAME_NAME, messages[i], Communicator::AndroidNotificationIcons::DEFAULT_ICON, hours[i] * 3600,
        onScheduled);
  }
}

void LocalNotifications::ScheduleSaleNotifications(const List<DailySale::Sale>& sales, Scheduled onScheduled) {
  for (const auto& sale : sales) {
    if (!sale->IsValid() || !sale->IsTimeBasedSale()) continue;
    Add(sale->NotificationTitle(), sale->NotificationMessage(), Communicator::AndroidNotificationIcons::CURRENCY_ICON,
        static_cast<int>((sale->start - DateTime::UtcNow()).TotalSeconds()), onScheduled);
  }
}

void LocalNotifications::Schedule(Shared<NotificationMessage> message) {
  // Dropped without a word to the caller: onScheduled isn't called, so no number arrives.
  if (!WantsNotifications() || IsLowEndDevice()) return;
  QivLog::Info("[NOTIFICATION SCHEDULING] => " + message->ToString());
  if (IsAway()) return TryPost(message);
  notifications.push_back(std::move(message));
}

void LocalNotifications::Withdraw(Scheduled onScheduled) {
  // Callbacks are compared, so a feature must pass the same one with which it scheduled. What is
  // already posted stays and needs its number to be cancelled.
  std::erase_if(notifications, [&](const auto& message) { return message->onScheuduled == onScheduled; });
}

void LocalNotifications::CancelLocalNotification(int id) {
  // Numbers start at 1, so 0 or less stands for no notification.
  if (id < 1) return;
  if (IsAway()) return Cancel(id);
  idsToDelete.push_back(id);
}

void LocalNotifications::CancelAllLocalNotifications() {
  idsToDelete = {};
  QivLocalNotificationManager::Instance()->CancelAllLocalNotifications();
  PhoneCenter().CancelAllDisplayed();
  PhoneCenter().CancelAllScheduled();
  PhoneCenter().CancelAll();
  // Last, since handlers may schedule again and, while the player is away, that posts at once. A
  // cancellation after this line would take those away too.
  cancelled->Raise();
}

// The account goes also where the phone refuses.
void LocalNotifications::FallSilent() {
  // Emptied outside the try, so that WorkOff finds nothing to post even if the phone throws.
  notifications = {};
  try {
    CancelAllLocalNotifications();
  } catch (const std::exception& error) {
    QivLog::Error(std::string("Notifications not cancelled: ") + error.what());
  }
}

Task<> LocalNotifications::WorkOff() {
  while (true) {
    DoNext();
    // Also paces an empty queue. Five posts and two cancellations take 18 seconds from the first
    // step to the last.
    co_await Seconds(secondsToWait);
  }
}

// Cancelling waits until everything is posted. False when nothing was left to do.
bool LocalNotifications::DoNext() {
  if (!notifications.empty()) {
    TryPost(TakeFirst(notifications));
  } else if (!idsToDelete.empty()) {
    Cancel(TakeFirst(idsToDelete));
  } else {
    return false;
  }
  return true;
}

void LocalNotifications::OnPaused(bool paused) {
  QivSingleton::OnPaused(paused);
  if (paused) {
    leftAt = DateTime::UtcNow();
    Leave();
  } else if (std::abs((DateTime::UtcNow() - leftAt).TotalHours()) >= hoursToFreshPlan) {
    Replan();
  }
}

// Before the first plan of a start, or while the clock may still lag, the notifications of the last visit stand, unless
// the player has changed them.
void LocalNotifications::Leave() {
  if (!(isWorkingOff || hasChanged) || !CanSave) return;
  // A plan that is due is brought forward instead of waited for. If the clock still lags and the
  // player changed nothing, only the queues are emptied and the plan stays due.
  if (isFreshPlanDue && (hasChanged || QivUnbiasedTime::HasCaughtUp())) PlanAfresh();
  while (DoNext()) continue;
}

// Whatever is asked for meanwhile is done at once and alone: the queue may hold what is about to be planned again.
bool LocalNotifications::IsAway() const { return IsPaused && isWorkingOff && CanSave; }

void LocalNotifications::TryPost(const Shared<NotificationMessage>& message) {
  try {
    Post(message);
    message->onScheuduled(message->BuilderId);
  } catch (const std::exception& error) {
    QivLog::Error(std::string("NotificationSchedule Failed \n") + error.what());
  }
}

void LocalNotifications::Post(const Shared<NotificationMessage>& message) {
  // Used up even if the post fails, so a number may be skipped but isn't given to the next
  // message.
  const int id = GetNextId();
  notificationIdMap.Set(message->UniqueId, id);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_NOTIFICATION_ID_MAP, notificationIdMap);
  message->Language = TextStrings::Instance()->LanguageValue();

  // Each post has a channel of its own, registered first because newer Android versions drop posts
  // to unknown channels. Number 17, posted first in a run, gets a channel id ending in 17 and a
  // name ending in 1.
  const std::string channel = CHANNEL_ID + std::to_string(id);
  PhoneCenter().RegisterChannel({channel, CHANNEL_NAME + std::to_string(++n_localid), CHANNEL_DESCRIPTION, {}});
  PhoneCenter().Post(id, channel,
                     {message->Title, message->Message, message->SmallIconName, message->BigIconName,
                      message->TitleColor, DateTime::Now().AddSeconds(message->PendingSeconds)});
  message->BuilderId = id;

  LocalNotificationTracker::Instance()->SaveNotificationForTracking(message);
  // CheckLaunch recognises a tap as one of the game's own by this record.
  QivLocalNotificationManager::Instance()->SaveNotificationLocal(
      id, message->Title, message->Message, message->Language, message->PendingSeconds, false, message->RewardsOnTap);
  QivLog::Info(Format("Scheduled Local Notification with id {0}, title:{1}, Msg:{2}, Trigger at: {3}", id,
                      message->Title, message->Message,
                      UnbiasedTime::Instance()->Now().AddSeconds(message->PendingSeconds)));
}

void LocalNotifications::Cancel(int id) {
  QivLocalNotificationManager::Instance()->CancelLocalNotification(id);
  try {
    // The manager's record is dealt with by now, so if this throws, only the phone's side is left
    // to the fallback.
    CancelByStatus(id);
  } catch (const std::exception& error) {
    QivLog::Error(std::string("Android notification API failed: ") + error.what());
    CancelDespiteErrors(id);
  }
}

int LocalNotifications::GetNextId() {
  const int id = Preferences::GetInt(PP_KEY_NEXT_ID, 1);
  // Stored right away, so that numbering goes on across starts and a new post doesn't take over
  // the number of an old one.
  Preferences::SetInt(PP_KEY_NEXT_ID, id + 1);
  return id;
}

bool LocalNotifications::IsLowEndDevice() {
  // 511 MB still counts as short, 512 doesn't. HasInstance is asked first, so this check doesn't
  // bring the trigger into being.
  return Platform::Profile().memoryMegabytes <= lowEndMegabytes ||
         (QivLowMemoryTrigger::HasInstance() && QivLowMemoryTrigger::Instance()->IsLowMemory(lowMemoryGap));
}
