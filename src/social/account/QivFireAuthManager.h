#pragma once

#include "backend/MyLoginProvider.h"
#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "services/accounts/Authentication.h"
#include "text/Localization.h"

// Keeps the player's account in step with their logins. Every install begins with an anonymous account. A login is
// linked to it, so that the user id stays; one that belongs to another account switches to that account. Nothing in the
// game calls AppleLogin, AppleLogout, SignInWithApple or PersistanceAuthRemove yet.
class QivFireAuthManager : public QivSingleton<QivFireAuthManager> {
 public:
  enum class AuthType { Anonymous = 0, Facebook = 1, Google = 2, Apple = 3, Email = 4 };
  using ProviderNames = List<std::string>;  // of MyLoginProvider

  static constexpr const char* lastLoginPPKey = "lastLoginKey";
  // Stands while a Facebook session is open whose login could not reach the account.
  static constexpr const char* fbTokenPPKey = "fbTokenPPKey";

  // The player has been told of a conflict, and need not hear of it at each start until he logs in anew.
  static constexpr const char* toldIssuePPKey = "toldLoginIssue";

  // The player has tapped another way in since he asked for Facebook.
  static constexpr StoredValue<bool> HasLeftFacebook{"hasLeftFacebook", false};

  static inline Static<Event<>> onLogin;  // of any but the anonymous kind
  static inline Static<Event<>> onLogout;
  static inline Static<Event<>> onUserChanged;  // another account, or none
  // The login's address belongs to an account that is reached in these other ways, and the player is told so now.
  static inline Static<Event<const ProviderNames&>> onLoginIssue;

  static std::string GetProviderIdFromAuth(AuthType type);
  static MyLoginProvider GetMyLoginProvider(const std::string& providerId);

  std::string UserId() const;
  bool IsLoggedIn() const { return !UserId().empty(); }
  bool isAuthValid() const { return mUser && mUser == CurrentUser(); }
  // The account has a login besides the anonymous one.
  bool IsAuthLoggedIn() const;
  bool IsAuthLogin(AuthType type) const;
  bool IsFbLoggedIn() const { return IsAuthLogin(AuthType::Facebook); }
  bool IsPlayGamesLoggedIn() const { return IsAuthLogin(AuthType::Google); }
  bool IsAppleLoggedIn() const { return IsAuthLogin(AuthType::Apple); }
  bool IsEmailLoggedIn() const { return IsAuthLogin(AuthType::Email); }

  // These are known before the manager is there.
  static std::string LastSuccessLogin();
  static bool IsLastLoginFacebook() { return LastSuccessLogin() == "FACEBOOK"; }
  static bool IsLastLoginGoogle() { return LastSuccessLogin() == "GOOGLE"; }
  static bool IsLastLoginEmail() { return LastSuccessLogin() == "EMAIL"; }
  static bool IsLastLoginApple() { return LastSuccessLogin() == "APPLE"; }

  void Init() override;
  void StartFirebaseAuth();
  // Ends on a new anonymous account.
  void Logout();
  void MailLogin();
  void AppleLogin() {}
  void AppleLogout();
  // Once on a device: deletes an account that has outlived the game's data.
  void PersistanceAuthRemove(const Action<>& done) { StartTask(RemovePersistedUser(done)); }

  void SignInWithFacebook(const std::string& accessToken);
  void SignInWithPlayGames(const std::string& token) { SignInWithGoogle(token); }
  void SignInWithGoogle(const std::string& identityToken);
  void SignInWithApple(const std::string& identityToken, const std::string& accessToken);
  void SignInWithEmail(const std::string& email, const std::string& password, bool isNewLogin);
  static std::string ComputeSha256Hash(const std::string& text);

 private:
  static constexpr double secondsToNextTry = 10;  // after a request that has failed

  using Credential = Authentication::Credential;
  using Outcome = Authentication::Outcome;
  using Done = Authentication::Done;
  // How the end of a request reads in the log.
  struct Wording {
    std::string request, failure, success = request;
  };

  static bool HasFacebookSession();
  static bool HasPlayGamesSession();
  // Whose session with the network it is; empty without one.
  static std::string SessionOwner(MyLoginProvider provider);
  void OnDestroyed() override;
  Shared<const Authentication::User> CurrentUser() const { return Auth ? Auth->CurrentUser() : nullptr; }
  // The service answers on its own threads; all that follows happens on the main one, while this manager lives.
  Done OnMainThread(Done next);
  void SignInAnonymously();
  Task<> AskForAccountAgain();
  void AuthStateChanged();
  void UserChanged(const Shared<const Authentication::User>& user);
  void RecordLoginOfOldInstall();
  void LoginSuccess(MyLoginProvider provider);
  void FbLogin();
  void FbLogout();
  void PlayGamesLogin();
  void PlayGamesLogout();
  void MailLogout();
  Task<> RemovePersistedUser(Action<> done);
  static void Log(const std::string& message);
  static void LogError(const std::string& message);

  // Signing in and linking. A request that is cancelled calls nothing back.
  bool CanBeginLinking();
  Done Reported(Wording wording, Done done);
  // The service counts as unreachable when it doesn't answer.
  Done Awaited(Done end);
  Task<> EndWithoutAnswer(Shared<bool> hasEnded, Done end);
  void LinkAuthProviderToNewAccount(const Credential& credential, Done done);
  void SignInAndRetrieveDataWithCredential(const Credential& credential, Done done);
  void CreateUserWithEmailAndPassword(const Credential& credential, Done done);
  void SignInWithEmailAndPassword(const Credential& credential, Done done);
  void SignInUsingCredential(const Credential& credential, MyLoginProvider provider);
  void TryLoginsLater();
  Task<> TryLoginsAgain();
  void TryLinkEmail(MyLoginProvider provider);
  void TryLinkingConnectedLoginToFacebook();
  void OnLoginFailed(const Outcome& refusal);
  Task<> AskBeforeSwitching(bool hasClan, std::function<bool()> isWanted, Action<> accepted, Action<> declined);
  Task<> LeaveClanForGood(std::function<bool()> isWanted, Action<> next);
  void CreateNewUser(const Credential& credential);
  void SignIn(const Credential& credential);

  // Conflicts. None of them changes the account.
  static AuthError CheckForError(const Outcome& outcome);
  void SocialLoginRefused(MyLoginProvider provider, AuthError error);
  Task<> TellOfFacebookConflict();
  Task<> ShowLoginIssue(ProviderNames names, std::string email);
  void FetchProviderAndShowInfoPopup(const std::string& email);
  void FetchProvidersForEmailAsync(const std::string& email, const Action<const ProviderNames&>& fetched);

  Shared<Authentication> Auth;
  Action<> stateChanged;
  Shared<const Authentication::User> mUser;  // as it was seen last
  std::string userID;
  bool isLoginOfStart = false;  // this run began in the present account
  TaskHandle nextTry, nextAccount;
  double secondsToNextAccount = secondsToNextTry;  // twice as many after each refusal
};
