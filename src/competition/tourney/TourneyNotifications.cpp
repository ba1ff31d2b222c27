#include "analytics/notifications/LocalNotifications.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "core/time/QivUnbiasedTime.h"

// Each tournament has three notifications: the start of the next one, a warning, and its end.

using tourneyapi::TourneyNotification;

QivasTournamentManager::QivasTournamentManager()
    : reminders{MakeReminder("Next Tourney Start", &TourneyNotification::TourneyStartNotificationId,
                             GetNextTourneyStartNotificationTime, &LocalNotifications::ScheduleTourneyStart),
                MakeReminder("Tourney End Warning", &TourneyNotification::TourneyEndWarningNotificationId,
                             GetTourneyEndWarningNotificationTime, &LocalNotifications::ScheduleTourneyEndWarning),
                MakeReminder("End Tourney", &TourneyNotification::TourneyEndNotificationId,
                             GetNextTourneyStartNotificationTime, &LocalNotifications::ScheduleTourneyEnd)} {}

Reminder QivasTournamentManager::MakeReminder(const std::string& name, int TourneyNotification::*id,
                                              TimeSpan (*wait)(DateTime end), const Reminder::Schedule& schedule) {
  constexpr double tooSoon = 600;  // the player is probably still there
  const auto plan = [this, name, wait, schedule]() -> Reminder::Call {
    if (!tourneyNotification) return {};
    const TimeSpan in = wait(tourneyNotification->EndDate);
    QivLog::Info(name + " Notification Set : " + std::to_string(static_cast<int64_t>(in.TotalSeconds())));
    return {in, schedule, tooSoon};
  };
  return {plan, [this, id] { return tourneyNotification ? (*tourneyNotification).*id : -1; },
          [this, id](int posted) {
            if (tourneyNotification) (*tourneyNotification).*id = posted > 0 ? posted : -1;
          }};
}

// For the tournament that is held. Records of earlier versions lack its end, and are made anew.
bool QivasTournamentManager::AreNotificationsPlanned() const {
  return tourney && tourneyNotification && tourneyNotification->EndDate == tourney->EndDate;
}

// The boards may have come before the welcome.
void QivasTournamentManager::SetIsTourneyUnlocked() {
  isWelcomed = true;
  Instance()->CheckForScheduleNotification();
}

// Once for each tournament; after that they follow the phone's plans.
void QivasTournamentManager::CheckForScheduleNotification() {
  if (!tourney || tourney->TourneyId.empty() || !GetIsTourneyUnlocked() || AreNotificationsPlanned()) return;
  QivLog::Info("Schedule New Toureny Notification");
  for (Reminder& reminder : reminders) reminder.Cancel();
  tourneyNotification = MakeShared<TourneyNotification>();
  tourneyNotification->TourneyId = tourney->TourneyId;
  tourneyNotification->EndDate = tourney->EndDate;
  for (Reminder& reminder : reminders) reminder.Plan();
  SaveNotificationData();
}

TimeSpan QivasTournamentManager::GetNextTourneyStartNotificationTime(DateTime end) {
  return end - QivUnbiasedTime::UtcNow();
}

// At ten in the morning of the day before the end.
TimeSpan QivasTournamentManager::GetTourneyEndWarningNotificationTime(DateTime end) {
  return end.WithKind(DateKind::Utc).ToLocal().Date().AddHours(-14) - QivUnbiasedTime::Now();
}
