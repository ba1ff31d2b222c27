#pragma once

#include <optional>

#include "engine/culture/DateTime.h"

// The part of the phone's system that shows notifications, also while the game isn't running. Every call may throw
// std::runtime_error.
class NotificationCenter {
 public:
  enum class Permission {
    NotRequested,
    Allowed,
    Denied,
    DeniedDontAskAgain,
    RequestPending,
    NotificationsBlockedForApp
  };
  enum class Status { Unavailable = -1, Unknown, Scheduled, Delivered };

  // What the player can set for each kind of notification.
  struct Channel {
    std::string id;
    std::string name;
    std::string description;
    std::string group;  // may be none
    int importance = 3;
  };
  struct Notification {
    std::string title;
    std::string text;
    std::string smallIcon;
    std::string largeIcon;
    Color accent;
    DateTime fireTime;  // on the device's own clock
  };

  virtual ~NotificationCenter() = default;
  // Asks the player. The answer shows in the status, which is RequestPending until then.
  virtual void RequestPermission() = 0;
  virtual Permission PermissionStatus() = 0;

  // What is registered already just gets the new names.
  virtual void RegisterGroup(const std::string& id, const std::string& name) = 0;
  virtual void RegisterChannel(const Channel& channel) = 0;

  virtual void Post(int id, const std::string& channelId, const Notification& notification) = 0;
  virtual Status CheckStatus(int id) = 0;
  virtual void Cancel(int id) = 0;  // whether it has been shown or not
  virtual void CancelDisplayed(int id) = 0;
  virtual void CancelScheduled(int id) = 0;
  virtual void CancelAll() = 0;
  virtual void CancelAllDisplayed() = 0;
  virtual void CancelAllScheduled() = 0;

  // The notification whose tap has started this run of the game.
  virtual std::optional<int> OpenedBy() = 0;
};
