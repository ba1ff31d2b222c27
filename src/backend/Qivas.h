#pragma once

#include "core/QivSingleton.h"

// Who the player is to the backend, and whether it can be reached.
class Qivas : public QivSingleton<Qivas> {
 public:
  static constexpr bool ENABLED = true;

  static std::string GameId();
  // Of the account that is signed in, anonymous or not; empty while there is none.
  static std::string FireAuthId();
  static std::string UserId() { return FireAuthId(); }
  static bool IsUserAuthorized() { return !FireAuthId().empty(); }
  // Requests wait for this.
  static bool IsInitialized();
  static bool IsConnected();
  // The player has a real login, which another device can have as well.
  static bool IsAuthConnected();

  void Init() override;
};
