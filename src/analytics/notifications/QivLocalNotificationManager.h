#pragma once

#include "core/QivUpdateManager.h"
#include "engine/culture/DateTime.h"

// What the game remembers of a notification that it has posted.
struct QivLocalNotificationTemplate {
  static constexpr const char* DATA_SPLITTER = "|||";

  int id = 0;
  bool pictureAdded = false;
  bool rewardCollected = false;
  std::string title;
  std::string message;
  DateTime fireDate;  // on the device's clock
  std::optional<std::string> Language;
  std::optional<std::string> rewards;

  QivLocalNotificationTemplate() = default;
  QivLocalNotificationTemplate(int id, std::string title, std::string message, DateTime fireDate, bool pictureAdded);
  // From the fields that SerializedString holds, before they become Base64.
  explicit QivLocalNotificationTemplate(const std::string& joined);

  std::string SerializedString() const;
  bool IsFired() const { return fireDate < DateTime::Now(); }
  static void Describe(Members<QivLocalNotificationTemplate>& members);
};

struct QivLocalNotificationData {
  List<Shared<QivLocalNotificationTemplate>> pendingNotifications;

  std::string ToJson() const;
  static void Describe(Members<QivLocalNotificationData>& members);
};

// Remembers over restarts which notifications are out, so that one whose tap starts the game is recognised. Nothing in
// the game calls OnRewardCollected yet.
class QivLocalNotificationManager : public QivSingletonUpdater<QivLocalNotificationManager> {
 public:
  using Notifications = List<Shared<QivLocalNotificationTemplate>>;

  // Reads them anew; without all, those that have shown already are dropped.
  Notifications& LoadPendingNotifications(bool includeAll);
  void SaveNotificationLocal(int id, const std::string& title, const std::string& message, const std::string& language,
                             int timeInSec, bool isPictureAdded, const std::string& rewards);
  void CancelLocalNotification(int id);
  void CancelAllLocalNotifications();
  void OnRewardCollected(int id);
  void SaveNotifications();
  // Whether they hold the same records in the same order.
  static bool AreListsSame(const Notifications& list1, const Notifications& list2) { return list1 == list2; }

  void Init() override;

 protected:
  void QivUpdate() override;

 private:
  static constexpr const char* PP_KEY = "AndroidNotificationManagerKey";

  bool savePending = true;
  QivLocalNotificationData localNotificationData;
  Notifications savedNotifications;
};
