#include "events/timed/Reminder.h"

#include "analytics/notifications/LocalNotifications.h"
#include "economy/Amounts.h"

Reminder::Reminder(std::function<int()> storedId, std::function<void(int)> storeId)
    : storedId(std::move(storedId)), storeId(std::move(storeId)) {}

void Reminder::Plan(TimeSpan in, const Schedule& schedule, double tooSoon) {
  Cancel();
  if (in.TotalSeconds() <= tooSoon) return;
  const auto keep = [this, alive = std::weak_ptr(plans), plan = *plans](int posted) {
    if (alive.expired()) return;
    if (plan == *plans) return storeId(posted);
    LocalNotifications::Instance()->CancelLocalNotification(posted);
  };
  schedule(*LocalNotifications::Instance(), ToAmount(in.Ticks() / TimeSpan::ticksPerSecond), keep);
}

void Reminder::Cancel() {
  ++*plans;
  const int posted = storedId();
  if (posted < 1) return;
  LocalNotifications::Instance()->CancelLocalNotification(posted);
  storeId(0);
}
