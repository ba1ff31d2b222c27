/*
 * Builds a notification from a title, a text and a delay, prints it as one line and names its
 * fields for storing. The constructor works out UniqueId and ShowingTime once, so later changes to
 * Title, Message or PendingSeconds do not reach them.
 */
#include "analytics/notifications/NotificationMessage.h"

#include "engine/culture/Culture.h"

// UniqueId reads the members, since the parameters have been moved from by then; this relies on
// Title and Message being declared before it. "Hi" and "Go" give "Hi||||Go", so two messages with
// the same words share one UniqueId, whatever their delays.
NotificationMessage::NotificationMessage(std::string title, std::string message, int pendingSeconds)
    : Title(std::move(title)),
      Message(std::move(message)),
      PendingSeconds(pendingSeconds),
      UniqueId(Title + "||||" + Message),
      ShowingTime(DateTime::Now().AddSeconds(pendingSeconds)) {}

std::string NotificationMessage::ToString() const {
  return Format(
      "Title: {0}, Message: {1}, PendingSeconds: {2}, UniqueId: {3}, SmallIcon: {4}, BigIcon: {5}, "
      "NotificationType: {6}, ShowingTime: {7}, ",
      Title, Message, PendingSeconds, UniqueId, SmallIconName, BigIconName, NotificationType, ShowingTime);
}

void NotificationMessage::Describe(Members<NotificationMessage>& members) {
  using Self = NotificationMessage;
  members("Title", &Self::Title);
  members("Message", &Self::Message);
  members("PendingSeconds", &Self::PendingSeconds);
  members("UniqueId", &Self::UniqueId);
  members("PlaySound", &Self::PlaySound);
  members("SmallIconName", &Self::SmallIconName);
  members("BigIconName", &Self::BigIconName);
  members("LargeBannerName", &Self::LargeBannerName);
  members("AppNameColor", &Self::AppNameColor);
  members("TitleColor", &Self::TitleColor);
  members("MessageColor", &Self::MessageColor);
  members("RewardsOnTap", &Self::RewardsOnTap);
  members("inGameAction", &Self::inGameAction);
  members("foregroundAction", &Self::foregroundAction);
  members("backgroundAction", &Self::backgroundAction);
  members("NotificationType", &Self::NotificationType);
  members("ShowingTime", &Self::ShowingTime);
  members("IsTracked", &Self::IsTracked);
  members("BuilderId", &Self::BuilderId);
  members("Language", &Self::Language);
}
