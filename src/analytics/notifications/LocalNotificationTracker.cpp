/*
 * Sends a view event for each valid stored notification whose showing time has passed, and a click
 * event for the one that was tapped. LocalNotifications hands over messages as it posts them, and
 * the list is kept between starts. Nothing is loaded, taken in or written until the setting allows
 * tracking; a tap that comes earlier is remembered and reported then.
 */
#include "analytics/notifications/LocalNotificationTracker.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "config/QivFireConfig.h"
#include "config/QivFireConfigManager.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/base/Strings.h"
#include "engine/world/Tween.h"

namespace {

constexpr float secondsToClear = 15;

bool IsValid(const Shared<NotificationMessage>& message) {
  return message && !Trimmed(message->Title).empty() && !Trimmed(message->Message).empty();
}

}  // namespace

void LocalNotificationTracker::Init() {
  QivSingleton::Init();
  QivFireConfigManager::ConfigUpdated->AddOnce(this, &LocalNotificationTracker::SettingsArrived);
  StartTracking();
  LocalNotifications::Instance();
}

// The game starts without the makers' settings, so tracking begins when they are there.
void LocalNotificationTracker::SettingsArrived() {
  Tween::Call(1, {this, &LocalNotificationTracker::StartTracking}, gameObject).RealTime();
}

void LocalNotificationTracker::StartTracking() {
  if (isTracking || !QivFireConfig::ENABLE_NOTIFY_TRACKING()) return;
  isTracking = true;
  SavedNotifications = QivJsonConvert::DeserializeObscuredPrefs<List<Shared<NotificationMessage>>>(PP_KEY);
  TrackAllScheduledNotifications();
  // After the views, so that a tapped notification whose time has passed gets both events. Entries
  // just reported are still in the list, as they are cleared 15 seconds later.
  if (clickedBefore) TrackClickedNotification(*clickedBefore);
}

void LocalNotificationTracker::SaveNotificationForTracking(const Shared<NotificationMessage>& message) {
  if (isTracking && IsValid(message)) SavedNotifications.push_back(message);
}

void LocalNotificationTracker::TrackAllScheduledNotifications() {
  const DateTime now = DateTime::Now();
  for (const auto& message : SavedNotifications) {
    if (!IsValid(message) || message->IsTracked || message->ShowingTime >= now) continue;
    QivFirebaseAnalytics::SendLocalNotificationViewEvent(message->Message, message->Language);
    message->IsTracked = true;
  }
  QivGoogleAnalytics::Client()->SendBatch();
  Tween::Call(secondsToClear, {this, &LocalNotificationTracker::ClearTrackedNotifications});
}

void LocalNotificationTracker::TrackClickedNotification(int id) {
  if (!isTracking) {
    clickedBefore = id;
    return;
  }
  for (const auto& message : SavedNotifications) {
    // The first entry with this number decides, even if it was already reported as seen. Marking
    // it keeps a later pass from sending a view for it.
    if (!message || message->BuilderId != id) continue;
    if (!IsValid(message)) return;
    QivFirebaseAnalytics::SendLocalNotificationClickEvent(GetNotificationDisplayString(*message), message->Language);
    message->IsTracked = true;
    return;
  }
}

void LocalNotificationTracker::ClearTrackedNotifications() {
  std::erase_if(SavedNotifications, [](const auto& message) { return message && message->IsTracked; });
}

std::string LocalNotificationTracker::GetNotificationDisplayString(const NotificationMessage& message) {
  return message.Title + " - " + message.Message;
}

void LocalNotificationTracker::Save() {
  QivSingleton::Save();
  // Without tracking the stored list was never loaded, and writing the empty one would erase it.
  if (isTracking) QivJsonConvert::SerializeObscuredPrefs(PP_KEY, SavedNotifications);
}
