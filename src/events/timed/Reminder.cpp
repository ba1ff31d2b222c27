/*
 * Keeps one notification planned for a feature. Plan cancels the last one, asks the planner afresh
 * and passes Keep along, through which the new number is stored for the next Cancel.
 */
#include "events/timed/Reminder.h"

#include "analytics/notifications/LocalNotifications.h"
#include "economy/Amounts.h"

// Both functions hold the address of this object, so it must stay where it was made.
Reminder::Reminder(Planner planner)
    : Reminder(
          std::move(planner), [this] { return id; }, [this](int posted) { id = posted; }) {}

Reminder::Reminder(Planner planner, std::function<int()> storedId, std::function<void(int)> storeId)
    : planner(std::move(planner)), storedId(std::move(storedId)), storeId(std::move(storeId)) {
  LocalNotifications::SubscribeToNotificationCancel({this, &Reminder::PlanAgain});
}

void Reminder::Plan() {
  if (!LocalNotifications::HasInstance() || LocalNotifications::Instance()->IsFreshPlanDue()) return;
  Cancel();
  const Call call = planner();
  // An empty call ends here, since 0 <= 0, and its missing schedule is not invoked.
  if (call.in.TotalSeconds() <= call.tooSoon) return;
  call.schedule(*LocalNotifications::Instance(), ToAmount(call.in.Ticks() / TimeSpan::ticksPerSecond),
                {this, &Reminder::Keep});
}

void Reminder::Cancel() {
  if (!LocalNotifications::HasInstance()) return;
  // This goes by the callback and not by a number, so it stands before the return for a missing
  // number.
  LocalNotifications::Instance()->Withdraw({this, &Reminder::Keep});
  const int posted = storedId();
  if (posted < 1) return;
  LocalNotifications::Instance()->CancelLocalNotification(posted);
  storeId(0);
}

// What one feature can't tell costs no other its reminder.
void Reminder::PlanAgain() {
  try {
    // Cleared first, so that the Cancel inside Plan finds no old number to cancel.
    if (storedId() > 0) storeId(0);
    Plan();
  } catch (const std::exception& error) {
    QivLog::Error(std::string("Reminder not planned: ") + error.what());
  }
}
