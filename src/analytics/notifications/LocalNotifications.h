#pragma once

#include <deque>

#include "analytics/notifications/NotificationMessage.h"
#include "core/QivSingleton.h"
#include "economy/shop/DailySale.h"
#include "text/Localization.h"

// Calls players back to the game. Everything that wants to show a notification on the phone schedules it here and gets
// its number, by which it can be cancelled later; features do so through a Reminder. One is posted or cancelled every 3
// seconds, and all at once when the player leaves. Nothing is scheduled, and no number told, while the player doesn't
// want notifications. All are planned afresh soon after a start, a return from an hour or more, and a change of the
// language or of the settings. Nothing in the game calls RemindVipAccessEndingToday yet.
class LocalNotifications : public QivSingleton<LocalNotifications> {
 public:
  using NotificationMessage = ::NotificationMessage;
  using Scheduled = const Action<int>&;  // gets the number once the notification is posted

  void Schedule(Shared<NotificationMessage> message);
  // Forgets what still waits to be posted and would tell its number there.
  void Withdraw(Scheduled onScheduled);
  void CancelLocalNotification(int id);
  void CancelAllLocalNotifications();
  // The player has deleted the account: nothing calls back any more, and nothing is planned until the next start.
  void FallSilent();
  // In a moment all are cancelled and planned again, so that nothing needs to be planned before.
  bool IsFreshPlanDue() const { return isFreshPlanDue; }

  // The player goes, perhaps for good: what still waits is done now.
  void Leave();

  // All delays are in seconds.
  void ScheduleFullLife(int timeToFull, Scheduled onScheduled);
  void ScheduleSpinWheel(int delay, Scheduled onScheduled);
  void ScheduleMinionNotification(int level, Scheduled onScheduled);
  void ScheduleMiniBossNotification(int level, Scheduled onScheduled);
  void ScheduleBossNotification(int level, Scheduled onScheduled);
  void ScheduleRaceStart(int delay, Scheduled onScheduled);
  void ScheduleRaceHalfWay(int delay, Scheduled onScheduled);
  void RemindToBecomeVipOnMonday(int delay, Scheduled onScheduled);
  void RemindToBecomeVipOnWednesday(int delay, Scheduled onScheduled);
  void RemindToBecomeVipOnFriday(int delay, Scheduled onScheduled);
  void RemindToGetVipRewards(int delay, Scheduled onScheduled);
  void RemindVipAccessEndingToday(int delay, Scheduled onScheduled);
  void RemindToBecomeRoyaltyOnMonday(int delay, Scheduled onScheduled);
  void RemindToBecomeRoyaltyOnWednesday(int delay, Scheduled onScheduled);
  void RemindToBecomeRoyaltyOnFriday(int delay, Scheduled onScheduled);
  void RemindToGetRoyaltyRewards(int delay, Scheduled onScheduled);
  void ScheduleTourneyStart(int delay, Scheduled onScheduled);
  void ScheduleTourneyEnd(int delay, Scheduled onScheduled);
  void ScheduleTourneyEndWarning(int delay, Scheduled onScheduled);
  void ScheduleCrownRushOnGoing(int delay, Scheduled onScheduled);
  void ScheduleCrownRushEnd(int delay, Scheduled onScheduled);
  void ScheduleSantaWorkshop(const std::string& message, int delay, Scheduled onScheduled);
  void SchedulePiggyBank(int delay, Scheduled onScheduled);
  void ScheduleCoinBonanza(int delay, Scheduled onScheduled);
  void ScheduleFlowerHarvest(int delay, Scheduled onScheduled);
  void ScheduleWager(int delay, const std::string& message, Scheduled onScheduled);
  void ScheduleTundrelPass(int delay, Scheduled onScheduled);
  void ScheduleFreeGiftNotification(int delay, Scheduled onScheduled);
  // One for each of these hours ahead.
  void ScheduleMissYouNotifications(const List<int>& hours, Scheduled onScheduled);
  // One for the beginning of each.
  void ScheduleSaleNotifications(const List<DailySale::Sale>& sales, Scheduled onScheduled);
  // For testers: both of these, within the next hours.
  void ScheduleDummyMissYouNotification();

  // When everything was cancelled at once.
  static void SubscribeToNotificationCancel(const Action<>& handler) { cancelled->AddOnce(handler); }
  static void UnsubscribeToBoosterUse(const Action<>& handler) { cancelled->Remove(handler); }

  // On phones whose memory is short, notifications stay off.
  static bool IsLowEndDevice();
  static int GetNextId();

  void Init() override;
  // After the player has switched notifications on or off, all or one kind, or chosen another language.
  void ForceInit();

 private:
  Task<> Start();
  Task<> AskPermission();
  void CheckLaunch();
  void Replan();
  void ReplanAfterLeap();
  Task<> PlanSoon();
  void PlanAfresh();
  void PlanOwn();
  Task<> WorkOff();
  bool DoNext();
  void OnPaused(bool paused) override;
  bool IsAway() const;

  void Add(const std::string& title, const std::string& text, const char* icon, int delay, Scheduled onScheduled);
  void Add(Localization::rowIds title, Localization::rowIds text, const char* icon, int delay, Scheduled onScheduled);
  // By chance the title stands between two of one emoji, and another one ends the text.
  void AddDecorated(std::string title, std::string text, const char* icon, int delay, Scheduled onScheduled,
                    const std::string& frame, const std::string& ending);
  void AddBoss(const char* type, int level, const char* icon, Scheduled onScheduled, const std::string& frame,
               const std::string& ending);
  void TryPost(const Shared<NotificationMessage>& message);
  void Post(const Shared<NotificationMessage>& message);
  void Cancel(int id);

  static inline Static<Event<>> cancelled;

  Dictionary<std::string, int> notificationIdMap;  // the last number of each text
  std::deque<Shared<NotificationMessage>> notifications;
  const Action<int> own = [](int) {};  // marks those that no feature has asked for
  std::deque<int> idsToDelete;
  int n_localid = 0;
  bool isFreshPlanDue = true;
  bool hasChanged = false;    // what the player wants to read, since the start
  bool isWorkingOff = false;  // since the first plan
  DateTime leftAt;            // on the device's clock, by which the phone shows them
};
