#pragma once

#include "services/StandIn.h"
#include "services/notifications/NotificationCenter.h"

// Keeps the notifications in a list. One that falls due shows as a line in the log, or with the next start when the
// game wasn't running. With a window the player is really asked for permission.
class LocalNotificationCenter : public NotificationCenter, public StandIn {
 public:
  struct Posted {
    int id = 0;
    std::string channel;
    std::string title;
    std::string text;
    std::string smallIcon;
    std::string largeIcon;
    DateTime fireTime;
    bool shown = false;
    static void Describe(Members<Posted>& members);
  };

  LocalNotificationCenter();

  void RequestPermission() override;
  Permission PermissionStatus() override { return kept.permission; }
  void RegisterGroup(const std::string& id, const std::string& name) override;
  void RegisterChannel(const Channel& channel) override;
  void Post(int id, const std::string& channelId, const Notification& notification) override;
  Status CheckStatus(int id) override;
  void Cancel(int id) override;
  void CancelDisplayed(int id) override;
  void CancelScheduled(int id) override;
  void CancelAll() override;
  void CancelAllDisplayed() override;
  void CancelAllScheduled() override;
  std::optional<int> OpenedBy() override { return openedBy; }

  // Scheduled or still on display, in the order in which they were posted.
  const List<Posted>& Notifications();
  // Those whose time has come.
  void ShowDue();

  Permission answer = Permission::Allowed;  // of the player, where there is no window to ask in
  std::optional<int> openedBy;
  std::string failure;  // when set, posting and cancelling throw it

 private:
  struct Kept {
    Permission permission = Permission::NotRequested;
    List<Posted> posted;
    static void Describe(Members<Kept>& members);
  };

  void CheckFailure() const;
  // Of all notifications when no id is given, and of those alone that are or aren't shown yet.
  void Remove(std::optional<int> id, std::optional<bool> shown);

  Kept kept;
};
