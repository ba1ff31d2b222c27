#pragma once

#include "engine/culture/DateTime.h"
#include "engine/records/Json.h"

namespace NotificationClickHandler {
enum class Action { None, OpenShop, OpenWelcomeDeal, ApplyPromoCode, FreeCoins };
}
enum class AndroidNotificationType { Text, Picture, FullBg };

// A notification that the game wants to show later. What was posted is kept until it has been reported as seen.
struct NotificationMessage {
  std::string Title;
  std::string Message;
  int PendingSeconds = 0;
  std::string UniqueId;
  bool PlaySound = false;
  std::string SmallIconName;
  std::string BigIconName;
  std::string LargeBannerName;
  Color AppNameColor{0, 0, 0, 0};
  Color TitleColor{0, 0, 0, 0};
  Color MessageColor{0, 0, 0, 0};
  std::string RewardsOnTap;
  NotificationClickHandler::Action inGameAction = NotificationClickHandler::Action::None;
  Json foregroundAction;  // a tap has no actions yet
  Json backgroundAction;
  AndroidNotificationType NotificationType = AndroidNotificationType::Text;
  DateTime ShowingTime = DateTime::Max();  // on the device's clock
  bool IsTracked = false;                  // reported as seen or tapped
  int BuilderId = 0;                       // its number at the phone's system
  std::string Language;

  Action<int> onScheuduled;  // gets the number once it is posted

  NotificationMessage() = default;
  NotificationMessage(std::string title, std::string message, int pendingSeconds);
  std::string ToString() const;
  static void Describe(Members<NotificationMessage>& members);
};
