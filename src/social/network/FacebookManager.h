#pragma once

#include "core/QivSingleton.h"
#include "services/accounts/SocialNetwork.h"

struct FbFriendsResult;
struct FbUserResult;

// The player's Facebook account, for all who ask for it. A login that has outlived the last run is told like a new one.
class FacebookManager : public QivSingleton<FacebookManager> {
 public:
  static inline Static<Event<>> OnLogin, OnLogout;

  bool IsSilentLogin() const { return false; }
  bool IsLoggedIn() const;
  bool IsValidLogin() const { return !UserId().empty() && !TokenString().empty(); }
  bool HasGrantedFriendsPermissions() const;
  // Empty while they aren't known.
  std::string UserId() const;
  std::string TokenString() const;
  std::string GetMyName() const;
  std::string GetMyFirstName() const;

  void Init() override;
  void Login();
  // Asks again when the player has kept their friends to themselves.
  void LoginWithFriendsPermission();
  void Logout();
  void SetUserConsentForTracking();

  // Nothing in the game reads this yet.
  static constexpr const char* ACHIEVEMENT_FB_ID = "Facebook";

 private:
  void OnInit();
  void AskForLogin();
  void OnAuth(const SocialNetwork::Reply& result);
  void LoggedIn();
  Task<> AfterLogin();
  void OnUserDataLoaded(const Shared<FbUserResult>& result);
  void OnFriendsDataLoaded(const FbFriendsResult& result);
};
