#include "analytics/notifications/LocalNotifications.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/Amounts.h"

// Each tournament has three notifications, planned once: a warning, its end, and the start of the next one.

namespace {

// Ten minutes ahead or less, the player is probably still there.
void PlanUnlessSoon(Reminder& reminder, int delay, const Reminder::Schedule& schedule, const std::string& logged) {
  if (delay <= 600) return;
  reminder.Plan(TimeSpan::FromSeconds(delay), schedule);
  QivLog::Info(logged + std::to_string(delay));
}

int WholeSeconds(TimeSpan span) { return ToAmount(span.Ticks() / TimeSpan::ticksPerSecond); }

}  // namespace

// The phone's notifications are all cancelled at each start, so they are planned again with the first answer.
void QivasTournamentManager::SetDataForCancelledNotifications() {
  if (!LocalNotifications::HasInstance()) return;
  tourneyNotification = nullptr;
  SaveNotificationData();
}

Reminder QivasTournamentManager::MakeReminder(int tourneyapi::TourneyNotification::*id) {
  return {[this, id] { return tourneyNotification ? (*tourneyNotification).*id : -1; },
          [this, id](int posted) {
            if (tourneyNotification) (*tourneyNotification).*id = posted > 0 ? posted : -1;
          }};
}

void QivasTournamentManager::CheckForScheduleNotification() {
  if (!tourney || tourney->TourneyId.empty() || !GetIsTourneyUnlocked()) return;
  if (!tourneyNotification || tourneyNotification->TourneyId.empty()) {
    QivLog::Info("Schedule Fresh Toureny Notification");
    tourneyNotification = MakeShared<tourneyapi::TourneyNotification>();
  } else if (tourneyNotification->TourneyId == tourney->TourneyId) {
    return;
  } else {
    QivLog::Info("Schedule New Toureny Notification");
    CancelPreviousNotifications();
  }
  tourneyNotification->TourneyId = tourney->TourneyId;
  ScheduleNotifications();
  SaveNotificationData();
}

void QivasTournamentManager::CancelPreviousNotifications() {
  CancelTourneyEndWarningNotification();
  CancelTourneyStartNotification();
  CancelTourneyEndNotification();
}

void QivasTournamentManager::ScheduleNotifications() {
  SetNextTourneyStartNotification();
  SetEndWarningNotification();
  SetTourneyEndNotification();
}

void QivasTournamentManager::SetNextTourneyStartNotification() {
  PlanUnlessSoon(startReminder, GetNextTourneyStartNotificationTime(tourney->EndDate),
                 &LocalNotifications::ScheduleTourneyStart, "Next Tourney Start Notification Set : ");
}

void QivasTournamentManager::SetEndWarningNotification() {
  PlanUnlessSoon(warningReminder, GetTourneyEndWarningNotificationTime(tourney->EndDate),
                 &LocalNotifications::ScheduleTourneyEndWarning, "Tourney End Warning Notification Set : ");
}

void QivasTournamentManager::SetTourneyEndNotification() {
  PlanUnlessSoon(endReminder, GetNextTourneyStartNotificationTime(tourney->EndDate),
                 &LocalNotifications::ScheduleTourneyEnd, "End Tourney Notification Set : ");
}

int QivasTournamentManager::GetNextTourneyStartNotificationTime(DateTime end) {
  return WholeSeconds(end - QivUnbiasedTime::UtcNow());
}

// At ten in the morning of the day before the end.
int QivasTournamentManager::GetTourneyEndWarningNotificationTime(DateTime end) {
  return WholeSeconds(end.WithKind(DateKind::Utc).ToLocal().Date().AddHours(-14) - QivUnbiasedTime::Now());
}
