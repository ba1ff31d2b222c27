#pragma once

#include "backend/MyLoginProvider.h"
#include "core/QivSingleton.h"
#include "services/accounts/Authentication.h"

// Keeps the player's account in step with their logins. Every install begins with an anonymous one.
class QivFireAuthManager : public QivSingleton<QivFireAuthManager> {
 public:
  static constexpr const char* lastLoginPPKey = "lastLoginKey";

  static inline Static<Event<>> onLogin;  // of any but the anonymous kind

  std::string UserId() const;
  bool IsLoggedIn() const { return !UserId().empty(); }
  bool isAuthValid() const { return mUser && mUser == CurrentUser(); }
  // The account has a login besides the anonymous one.
  bool IsAuthLoggedIn() const;

  void Init() override;
  void StartFirebaseAuth();

 private:
  void OnDestroyed() override;
  Shared<const Authentication::User> CurrentUser() const { return Auth ? Auth->CurrentUser() : nullptr; }
  void SignInAnonymously();
  void AuthStateChanged();
  void LoginSuccess(MyLoginProvider provider);
  static void Log(const std::string& message);
  static void LogError(const std::string& message);

  Shared<Authentication> Auth;
  Action<> stateChanged;
  Shared<const Authentication::User> mUser;  // as it was seen last
  std::string userID;
};
