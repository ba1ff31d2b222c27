#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"

// When the player began with the game on this device, and when the backend last saw them. Nothing in the game makes it
// yet.
class LoginManager : public QivSingleton<LoginManager> {
 public:
  DateTime ServerLastActivityTime;  // the smallest date until the cloud save tells it

  DateTime GameInstallTime() const;
  void SetGameInstallTime(DateTime time);
  int NumberOfDeadUserGiftsGiven() const;
  void SetNumberOfDeadUserGiftsGiven(int number);

 private:
  void OnEnabled() override;

  static constexpr const char* PP_KEY_GAME_INSTALL = "LoginManager.GameInstall";
  static constexpr const char* PP_KEY_DEAD_USER_GIFTS = "LoginManager.NumberOfDeadUserGifts";
};
