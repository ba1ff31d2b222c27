#pragma once

#include "core/QivSingleton.h"
#include "services/notifications/PushMessages.h"

// Messages that the makers push to the device: rewards for the next visit to the map, and gifts for a single player.
class QivFirePushNotification : public QivSingleton<QivFirePushNotification> {
 public:
  static constexpr const char* NotificationInGameReward = "NotificationInGameReward";

  // With each start and each new address of the device, which may be empty.
  static inline Static<Event<const std::string&>> PushTokenLoaded;

  std::string PushToken;

  void Initialize();
  void RefreshPause() override;

  // The reward waits in the preferences until the player has come to the map.
  void HandleReward(const std::string& reward);
  static void ClearReward();
  // The popup that shows this gift gives it.
  static void TakeShown(const std::string& stored);
  static void ClearChallenge();  // a gift goes on waiting

  // What testers let come as if it had been pushed.
  void TestChest() { PushForTest("CHEST: 3 BOMB, 2 FIREBALL"); }
  void TestInventory() { PushForTest("Inventory: 3 BOMB, 2 FIREBALL"); }
  void TestChallenge() { PushForTest("Challenge: 10 TIMER, 3 LEVELS, 5 BOMB, 6 FIREBALL"); }

  // Nothing in the game calls this yet.
  void T_GiveNotificationBoost() { TestChallenge(); }

 private:
  static bool IsChallenge(const std::string& stored);
  void PushForTest(const std::string& reward);
  void OnTokenReceived(const std::string& token);
  void OnMessageReceived(const PushMessages::Data& message);

  static constexpr const char* PUSH_TOKEN = "QivFirePushNotification.PushToken";
  static constexpr const char* REWARD = "reward";
  static constexpr const char* ADMIN_GIFT_KEY = "AdminGift";
  static constexpr const char* INIT_MESSAGING_EVENT_NAME = "QivFirePushNotification.INIT_MESSAGING_EVENT";
  static constexpr float INIT_MESSAGING_EVENT_HOURS = 12;

  bool isLaunchHandled = false;
};
