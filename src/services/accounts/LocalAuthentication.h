#pragma once

#include <atomic>

#include "services/StandIn.h"
#include "services/accounts/Authentication.h"

class SharedFile;

// Accounts in the shared file, named "user-1" and so on. An address belongs to one account only, so whoever comes with
// a second network to a second device runs into a conflict.
class LocalAuthentication : public Authentication, public StandIn {
 public:
  LocalAuthentication();

  Shared<const User> CurrentUser() override;
  void SignOut() override;
  void SignInAnonymously(Done done) override;
  void Link(const Credential& credential, Done done) override;
  void SignIn(const Credential& credential, Done done) override;
  void CreateUser(const std::string& email, const std::string& password, Done done) override;
  void FetchProviders(const std::string& email, Done done) override;
  void DeleteUser(Done done) override;

  // The next requests end like this, one each, and change nothing.
  std::deque<Outcome> nextOutcomes;

  // The id of the account that has this address; empty when there is none.
  static std::string AccountOf(const SharedFile& file, const std::string& email);

 private:
  struct Kept {
    std::string userId;
    std::string world;  // in another one the same id is somebody else's
    static void Describe(Members<Kept>& members) {
      members("userId", &Kept::userId);
      members("world", &Kept::world);
    }
  };

  // The work throws an AuthError to refuse. The user that it gives is the current one from then on.
  void Ask(const std::string& request, std::function<Outcome(SharedFile&)> work, Done done);
  void FindUser();
  void SetUser(const Shared<const User>& user);

  std::atomic<bool> isUserFound = false;  // or it is known that there is none
  std::mutex userGuard;
  std::string world;
  Shared<const User> current;
};
