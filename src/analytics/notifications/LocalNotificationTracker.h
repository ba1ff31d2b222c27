#pragma once

#include <optional>

#include "analytics/notifications/NotificationMessage.h"
#include "core/QivSingleton.h"

// Reports which notifications players have seen and which one brought them back, where the makers have switched this
// on.
class LocalNotificationTracker : public QivSingleton<LocalNotificationTracker> {
 public:
  // Posted and not yet reported.
  List<Shared<NotificationMessage>> SavedNotifications;

  void SaveNotificationForTracking(const Shared<NotificationMessage>& message);
  void TrackAllScheduledNotifications();
  void TrackClickedNotification(int id);
  void ClearTrackedNotifications();
  static std::string GetNotificationDisplayString(const NotificationMessage& message);

  void Init() override;
  void Save() override;

 private:
  void SettingsArrived();
  void StartTracking();

  static constexpr const char* PP_KEY = "LocalNotificationTracker.ScheduledNotificationsDict";

  bool isTracking = false;
  std::optional<int> clickedBefore;  // the tracking began
};
