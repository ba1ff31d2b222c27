#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Lists.h"

enum class AuthError {
  None = 0,
  Unreachable = 1,
  InvalidCredential = 2,
  CredentialOfAnotherAccount = 3,
  ProviderLinkedBefore = 4,
  NoSuchUser = 5,
  AccountExistsWithDifferentCredentials = 6,
  EmailAlreadyInUse = 8,
  WrongPassword = 12,
};

// Who is playing: one account a device, which begins without a name and to which logins are linked. Answers and the
// event come on any thread.
class Authentication {
 public:
  // The providers of an account's entries.
  static constexpr const char* ANONYMOUS = "firebase";
  static constexpr const char* FACEBOOK = "facebook";
  static constexpr const char* GOOGLE = "google";
  static constexpr const char* PLAY_GAMES = "playgames";
  static constexpr const char* APPLE = "apple";
  static constexpr const char* EMAIL = "password";

  struct User {
    std::string id, email, displayName;
    List<std::string> providers;
  };
  struct Credential {
    std::string provider;
    std::string secret;  // the token of a network, or the password of an address
    std::string email = {};
    std::string nonce = {}, accessToken = {};
  };
  struct Outcome {
    bool isCancelled = false;
    AuthError error = AuthError::None;
    Shared<const User> user = {};
    List<std::string> providers = {};                  // of FetchProviders
    std::optional<Credential> updatedCredential = {};  // may be tried in place of the one that was refused
  };
  using Done = std::function<void(const Outcome&)>;

  virtual ~Authentication() = default;

  // The current user has become another one, or none.
  Event<> StateChanged;
  // It is the same after a restart.
  virtual Shared<const User> CurrentUser() = 0;
  virtual void SignOut() = 0;

  virtual void SignInAnonymously(Done done) = 0;
  virtual void Link(const Credential& credential, Done done) = 0;
  virtual void SignIn(const Credential& credential, Done done) = 0;
  virtual void CreateUser(const std::string& email, const std::string& password, Done done) = 0;
  virtual void FetchProviders(const std::string& email, Done done) = 0;
  virtual void DeleteUser(Done done) = 0;
};
