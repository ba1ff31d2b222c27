/*
 * Links Facebook, Google and mail logins to the present account and switches to another account
 * when a login belongs there; Apple signs in directly. Linking is tried first, then a sign-in with
 * the same credential, with a question before it where a clan or an account reached by mail is at
 * stake. If that is refused too, the address's other ways in are fetched and shown. Awaited puts a
 * time limit on the requests to the service, and after silence TryLoginsLater starts again from
 * the sessions still open. Since the player may sign out during any wait, the later steps check
 * again whether the login is still wanted.
 */
#include "analytics/QivFirebaseCrashlytics.h"
#include "backend/Qivas.h"
#include "clans/ClanManager.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivReachability.h"
#include "engine/base/Crypto.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"
#include "map/QivLoading.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/popups/ConfirmationPopup.h"
#include "social/account/MailLoginManager.h"
#include "social/account/QivFireAuthManager.h"
#include "social/connect/FBConnectUI.h"
#include "social/connect/LoginIssueInfoPopup.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

namespace {

constexpr const char* noUserWarning = "Auth CurrentUser is null so will throw an error";
constexpr double patience = 60;  // seconds of real time; slow networks answer in half of it

// On the title, on the connect screen, and on a map that nothing covers.
bool CanTellPlayer() {
  if (!QivLoading::HasInstance() || !QivLoading::Instance()->IsSnowFlakeHidden()) return false;
  return Scenes::Active().index == Constants::Levels::MENU || FBConnectUI::HasInstance() ||
         (Constants::Levels::IsMap() && ShowAdPopup::Instance()->IsAtRest());
}

// An answer may be about somebody who has signed out meanwhile.
bool IsAddressInUse(const std::string& email) {
  const auto facebookUser = SPFacebook::LoggedInUser();
  const auto mail = MailLoginManager::ReadStoredLogin();
  return (facebookUser && facebookUser->Email == email) || (mail && mail->email == email) ||
         SocialLoginManager::Instance()->PlayGamesEmailID() == email;
}

}  // namespace

// --- the requests

bool QivFireAuthManager::CanBeginLinking() {
  // False tells the caller to stop. If only the account is missing, one is asked for and the open
  // sessions are tried again later, so the login isn't lost.
  if (!Auth) return false;
  if (IsLoggedIn()) return true;
  StartFirebaseAuth();
  TryLoginsLater();
  if (QivToast::HasInstance()) QivToast::Instance()->Show(TextStrings::Get(Localization::ID_TRY_AGAIN));
  return false;
}

Authentication::Done QivFireAuthManager::Reported(Wording wording, Done done) {
  return Awaited([=, this](const Outcome& outcome) {
    // A cancelled request ends here and done isn't called.
    if (outcome.isCancelled) return LogError(wording.request + " was canceled.");
    if (!outcome.user) {
      LogError(wording.request + wording.failure + EnumName(outcome.error));
      return done(outcome);
    }
    // Set before done runs, because TryLinkEmail reads the address from mUser there.
    mUser = outcome.user;
    done(outcome);
    Log(wording.success + " User signed in successfully: " + outcome.user->displayName + " (" + outcome.user->id + ")");
  });
}

// The answer and the timer share hasEnded, and whichever comes first sets it. A late refusal is
// dropped, but a late success is passed on, so end must bear two calls: with an answer after 70
// seconds it gets Unreachable at 60 and the user at 70.
Authentication::Done QivFireAuthManager::Awaited(Done end) {
  const auto hasEnded = MakeShared<bool>(false);
  StartTask(EndWithoutAnswer(hasEnded, end));
  return OnMainThread([=](const Outcome& outcome) {
    // Who has given up waiting still learns that it went well.
    if (!std::exchange(*hasEnded, true) || outcome.user) end(outcome);
  });
}

Task<> QivFireAuthManager::EndWithoutAnswer(Shared<bool> hasEnded, Done end) {
  co_await RealSeconds(patience);
  // The timer isn't stopped by an answer; it just finds the flag set. The outcome made here has no
  // user and isn't cancelled, so Reported hands it to done as a failure.
  if (!std::exchange(*hasEnded, true)) end({.error = AuthError::Unreachable});
}

// The user stays the same, so nothing else tells the backend client that there is a real login now.
void QivFireAuthManager::LinkAuthProviderToNewAccount(const Credential& credential, Done done) {
  // done isn't called in this case. The retry that CanBeginLinking plans begins again from the
  // sessions, not from this credential.
  if (!CanBeginLinking()) return;
  Auth->Link(credential, Reported({"LinkAuthProviderToNewAccount", " is faulted:"}, [done](const Outcome& outcome) {
               if (outcome.user && Qivas::HasInstance()) Qivas::Instance()->Activate();
               done(outcome);
             }));
}

// Unlike linking, this puts the credential's own user in place of the present one. When the id
// differs, AuthStateChanged passes the new user to UserChanged.
void QivFireAuthManager::SignInAndRetrieveDataWithCredential(const Credential& credential, Done done) {
  Auth->SignIn(credential, Reported({"LinkAuthProviderToExistingAccount", " encountered an error: "}, done));
}

void QivFireAuthManager::CreateUserWithEmailAndPassword(const Credential& credential, Done done) {
  if (!IsLoggedIn()) LogError(noUserWarning);
  Auth->CreateUser(credential.email, credential.secret,
                   Reported({"CreateUserWithEmailAndPasswordAsync", " is faulted:"}, done));
}

void QivFireAuthManager::SignInWithEmailAndPassword(const Credential& credential, Done done) {
  if (!IsLoggedIn()) ::Log::Error(noUserWarning);
  Auth->SignIn(credential,
               Reported({"SignInWithEmailAndPasswordAsync", " is faulted:", "SignInWithEmailAndPassword"}, done));
}

// --- Facebook and Google

void QivFireAuthManager::SignInWithFacebook(const std::string& accessToken) {
  SignInUsingCredential({Authentication::FACEBOOK, accessToken}, MyLoginProvider::FACEBOOK);
}

void QivFireAuthManager::SignInWithGoogle(const std::string& identityToken) {
  SignInUsingCredential({Authentication::GOOGLE, identityToken}, MyLoginProvider::GOOGLE);
}

void QivFireAuthManager::SignInUsingCredential(const Credential& credential, MyLoginProvider provider) {
  // Remembers whose session it was at the start. If that was \"A\" and it is now \"B\" or empty,
  // the login is gone. An owner that was empty from the start never counts as gone.
  const auto isGone = [provider, owner = SessionOwner(provider)] {
    return !owner.empty() && SessionOwner(provider) != owner;
  };
  const auto succeed = [=, this] {
    if (isGone()) {  // the player has signed out before the service answered, and perhaps in as somebody else
      // The account now holds the login of somebody who has left, so it is given up for an
      // anonymous one. Any session open by then gets its turn through the retry.
      Logout();
      return TryLoginsLater();
    }
    if (provider == MyLoginProvider::FACEBOOK) Preferences::Delete(fbTokenPPKey);  // the session has its account now
    LoginSuccess(provider);
    TryLinkEmail(provider);
  };
  const auto switchAccount = [=, this] {
    // Asked again because the clan check and the question may have taken any length of time.
    if (isGone()) return;
    SignInAndRetrieveDataWithCredential(credential, [=, this](const Outcome& switched) {
      ::Log::Message((switched.user ? Json() : Json(EnumName(switched.error))).ToText());
      switched.user ? succeed() : SocialLoginRefused(provider, CheckForError(switched));
    });
  };
  // Declining closes the network session. Left open, it would bring up the same question again at
  // the next start, when Init calls FbLogin or PlayGamesLogin.
  const auto endSession = [provider] {
    if (provider == MyLoginProvider::FACEBOOK) return FacebookManager::Instance()->Logout();
    SocialLoginManager::Instance()->SignOutFromPlayGames();
  };
  LinkAuthProviderToNewAccount(credential, [=, this](const Outcome& linked) {
    if (linked.user) return succeed();
    // Without an answer a second request makes no sense; SocialLoginRefused plans the retry.
    if (linked.error == AuthError::Unreachable) return SocialLoginRefused(provider, linked.error);
    // For other refusals the sign-in is tried straight away, and its own error decides what the
    // player is told.
    if (linked.error != AuthError::CredentialOfAnotherAccount) return switchAccount();
    // A Facebook session that he has left for another way in takes nobody out of his account at the next start.
    const bool staysHere = HasLeftFacebook && isLoginOfStart && IsAuthLoggedIn() && !IsFbLoggedIn();
    if (provider == MyLoginProvider::FACEBOOK && staysHere) return endSession();
    // Only a clan calls for a question here. Without one, the switch happens at once.
    ClanManager::Instance()->AskWhetherHasClan([=, this](bool hasClan) {
      if (!hasClan) return switchAccount();
      StartTask(AskBeforeSwitching(
          hasClan, [=] { return !isGone(); }, switchAccount, endSession));
    });
  });
}

// The session stays open meanwhile, and the account without its login.
void QivFireAuthManager::TryLoginsLater() {
  // Failures that come while a retry is waiting share it.
  if (!nextTry.IsRunning()) nextTry = StartTask(TryLoginsAgain());
}

Task<> QivFireAuthManager::TryLoginsAgain() {
  co_await RealSeconds(secondsToNextTry);
  // Has no time limit: linking needs both an account and a network.
  co_await Until([this] { return IsLoggedIn() && QivReachability::Instance()->IsReachable(); });
  // Cleared before the logins are tried, since they may call TryLoginsLater at once, and it would
  // plan nothing while this task counts as running.
  nextTry = {};
  FbLogin();
  PlayGamesLogin();
  const auto mail = MailLoginManager::ReadStoredLogin();
  // MailLogin doesn't check for an existing link as the other two do, so it is done here. An empty
  // authToken means that no code has been accepted yet.
  if (mail && !mail->authToken.empty() && !IsEmailLoggedIn()) MailLogin();
}

// The address of a social account becomes a login too, when the player has just proved that it is theirs.
void QivFireAuthManager::TryLinkEmail(MyLoginProvider provider) {
  const std::string name = EnumName(provider);
  Log("Provider " + name + " checking email");
  const bool isFacebook = provider == MyLoginProvider::FACEBOOK;
  if (IsEmailLoggedIn()) {
    Log(" email already linked");
    // Facebook comes last in the chain: a Google login gets its mail login first and then a
    // Facebook one. After a Facebook login this step is left out.
    if (!isFacebook) TryLinkingConnectedLoginToFacebook();
    return;
  }
  const std::string email = mUser->email;
  if (!QivExtensions::IsValid(email)) return Log("email not found " + email + " provider " + name);
  // This callback may hold references because GetSecretKeyAPI calls back before it returns, or not
  // at all. The inner one runs after this method has ended and therefore copies email, name and
  // isFacebook.
  MailLoginManager::Instance()->GetSecretKeyAPI(email, [&](const std::string& secret) {
    LinkAuthProviderToNewAccount({Authentication::EMAIL, secret, email}, [=, this](const Outcome& linked) {
      // The social login stands all the same, as LoginSuccess has already been called for it.
      if (!linked.user) return LogError("Linking Email Failed " + EnumName(CheckForError(linked)));
      Log("Email Linked with " + name + " - Successfully");
      if (!isFacebook) TryLinkingConnectedLoginToFacebook();
    });
  });
}

// The result is only logged. LoginSuccess isn't called, so the last login on record stays the one
// that the player used.
void QivFireAuthManager::TryLinkingConnectedLoginToFacebook() {
  Log("Started FB link");
  LinkAuthProviderToNewAccount(
      {Authentication::FACEBOOK, FacebookManager::Instance()->TokenString()},
      [](const Outcome& linked) { Log(linked.user ? "FB link success" : "FB link not success"); });
}

// --- Apple

std::string QivFireAuthManager::ComputeSha256Hash(const std::string& text) { return Crypto::Hex(Crypto::Sha256(text)); }

// Doesn't try to link first: the player ends in the account that the service holds for this
// credential. An empty identity token ends it without a message.
void QivFireAuthManager::SignInWithApple(const std::string& identityToken, const std::string& accessToken) {
  if (!CanBeginLinking() || identityToken.empty()) return;
  const Credential credential{Authentication::APPLE, identityToken, "", ComputeSha256Hash(identityToken), accessToken};
  SignInAndRetrieveDataWithCredential(credential, [this](const Outcome& outcome) {
    outcome.user ? LoginSuccess(MyLoginProvider::APPLE) : OnLoginFailed(outcome);
  });
}

// A refusal may bring a fresh credential, which is tried once. A second refusal is logged by
// Reported and doesn't come back here, so there is no loop.
void QivFireAuthManager::OnLoginFailed(const Outcome& refusal) {
  if (!refusal.updatedCredential) {
    const bool isOfLinking = refusal.error == AuthError::CredentialOfAnotherAccount;
    return Log("Link with Apple failed:" + (isOfLinking ? EnumName(refusal.error) : ""));
  }
  Auth->SignIn(*refusal.updatedCredential,
               Reported({"Apple SignInWithCredentialAsync", " encountered an error: "}, [this](const Outcome& outcome) {
                 if (outcome.user) LoginSuccess(MyLoginProvider::APPLE);
               }));
}

// --- mail

void QivFireAuthManager::SignInWithEmail(const std::string& email, const std::string& password, bool isNewLogin) {
  if (!CanBeginLinking()) return LogError("CanBeginLinking returning: ***");
  const Credential credential{Authentication::EMAIL, password, email};
  // May run long after this method, when the player has answered and left a clan, so it keeps its
  // own copy of the credential and checks that the manager is still there.
  const Action<> followUp = [self = Ref(this), credential, isNewLogin] {
    if (self) isNewLogin ? self->CreateNewUser(credential) : self->SignIn(credential);
  };
  LinkAuthProviderToNewAccount(credential, [=, this](const Outcome& linked) {
    if (linked.user) return LoginSuccess(MyLoginProvider::EMAIL);
    // The retry takes the address and the secret from the stored login, so nothing needs to be
    // kept here.
    if (linked.error == AuthError::Unreachable) return TryLoginsLater();
    if (CheckForError(linked) != AuthError::EmailAlreadyInUse) return followUp();
    // The login is withdrawn once its stored data is deleted or belongs to another address.
    const auto isWanted = [email] {
      const auto login = MailLoginManager::ReadStoredLogin();
      return login && login->email == email;
    };
    const auto ask = [=, this](bool leavesClan) {
      // Declining deletes the stored login; otherwise the next retry would take it up again.
      StartTask(AskBeforeSwitching(leavesClan, isWanted, followUp,
                                   {MailLoginManager::Instance(), &MailLoginManager::DeleteMailLoginSaveData}));
    };
    // An account that isn't reached by mail only shows its other ways in, and the player stays where he is.
    FetchProvidersForEmailAsync(email, [=](const ProviderNames& names) {
      // The names are enum names, so the comparison is with \"EMAIL\". With {\"GOOGLE\"} the plain
      // question is asked; with {\"GOOGLE\", \"EMAIL\"} and a login that isn't new, the account
      // will really change, and the clan has to be looked up first.
      if (isNewLogin || !names.Contains(EnumName(MyLoginProvider::EMAIL))) return ask(false);
      ClanManager::Instance()->AskWhetherHasClan(ask);
    });
  });
}

// Whoever goes over to the login's account leaves the present one behind, with all that stays with an account.
Task<> QivFireAuthManager::AskBeforeSwitching(bool hasClan, std::function<bool()> isWanted, Action<> accepted,
                                              Action<> declined) {
  // Also ends when the login is withdrawn, so that the task doesn't wait for a free screen in
  // vain. The next line tells the two cases apart.
  co_await Until([isWanted] { return CanTellPlayer() || !isWanted(); });
  if (!isWanted()) co_return;
  const auto question = ConfirmationPopup::Instance();
  if (hasClan) {
    // With a clan, a yes leads through LeaveClanForGood, which calls accepted at its end.
    const auto leave = [=, this] { StartTask(LeaveClanForGood(isWanted, accepted)); };
    question->Init(Localization::ID_CLAN_LEAVE, Localization::ID_EMAIL_LINK_INFO, leave, declined);
  } else {
    question->Init(Localization::ID_INFO, Localization::ID_EMAIL_LINK_INFO, accepted, declined);
  }
  question->Show();
}

// Nobody comes back to an account without a login: a clan that it led would have no leader any more, and one that it
// waits for would let in nobody. A request that is lost is sent again once; then the player gets his older account,
// whatever has become of the clan.
Task<> QivFireAuthManager::LeaveClanForGood(std::function<bool()> isWanted, Action<> next) {
  constexpr int tries = 2;
  constexpr double patience = 10;
  // An impatient finger would sign out there, without his clan and without the account.
  if (FBConnectUI::HasInstance()) FBConnectUI::Instance()->Close();
  // Shared because the clan's answer may arrive after this task has ended.
  const auto hasLeft = MakeShared<bool>(false);
  // Takes 20 seconds at most, two waits of 10. Nothing is sent from an account that has a login,
  // for the player can come back to it and keep the clan.
  for (int i = 0; i < tries && !*hasLeft && !IsAuthLoggedIn() && isWanted(); i++) {
    ClanManager::Instance()->SendRequestToLeaveClan([hasLeft] { *hasLeft = true; }, {});
    co_await Until([hasLeft, end = Time::Real() + patience] { return *hasLeft || Time::Real() > end; });
  }
  // Runs whether or not the clan was left, but not for a login that has been withdrawn meanwhile.
  if (isWanted()) next();
}

void QivFireAuthManager::CreateNewUser(const Credential& credential) {
  CreateUserWithEmailAndPassword(credential, [this](const Outcome& created) {
    if (created.user) LoginSuccess(MyLoginProvider::EMAIL);
    // Other refusals end with the line that Reported has logged.
    if (created.error == AuthError::Unreachable) TryLoginsLater();
  });
}

void QivFireAuthManager::SignIn(const Credential& credential) {
  SignInWithEmailAndPassword(credential, [this, email = credential.email](const Outcome& outcome) {
    if (outcome.user) {
      LoginSuccess(MyLoginProvider::EMAIL);
      return TryLinkingConnectedLoginToFacebook();
    }
    const AuthError error = CheckForError(outcome);
    if (error == AuthError::Unreachable) TryLoginsLater();
    // These two errors mean that the address has an account but this secret doesn't open it, so
    // the player is shown its other ways in. Any other error is only logged.
    if (error != AuthError::WrongPassword && error != AuthError::EmailAlreadyInUse) {
      return Log("SignInWithEmailAndPassword error " + EnumName(error));
    }
    // Must go before the fetch, because ShowLoginIssue stays silent while the key stands. This was
    // a new login, so the player may be told again.
    Preferences::Delete(toldIssuePPKey);
    FetchProviderAndShowInfoPopup(email);
    QivFirebaseCrashlytics::SendLog(EnumName(error));
  });
}

// --- conflicts

AuthError QivFireAuthManager::CheckForError(const Outcome& outcome) {
  ::Log::Message("error code  " + std::to_string(static_cast<int>(outcome.error)));
  return outcome.error;
}

void QivFireAuthManager::SocialLoginRefused(MyLoginProvider provider, AuthError error) {
  using enum AuthError;
  Log("error linking- " + EnumName(error));
  // Unreachable isn't among the three errors below, so the method ends after planning the retry.
  if (error == Unreachable) TryLoginsLater();
  if (error != AccountExistsWithDifferentCredentials && error != EmailAlreadyInUse && error != WrongPassword) return;
  // The Google address is at hand, while Facebook's may still have to be loaded, which takes a
  // task of its own.
  if (provider == MyLoginProvider::GOOGLE) {
    return FetchProviderAndShowInfoPopup(SocialLoginManager::Instance()->PlayGamesEmailID());
  }
  // Only a mark: Logout just tests that the text isn't empty, and then closes the Facebook session
  // as well.
  Preferences::SetText(fbTokenPPKey, "open");
  Log("Saved fb token");
  StartTask(TellOfFacebookConflict());
}

// The address comes with an answer of its own, which may fail or stay out.
Task<> QivFireAuthManager::TellOfFacebookConflict() {
  constexpr double patience = 10;
  // A session that has ended counts as known too, or the loop below would go on without end.
  const auto isKnown = [] { return !HasFacebookSession() || SPFacebook::LoggedInUser(); };
  while (!isKnown()) {
    // Each round waits up to 10 seconds and then asks for the user data once more.
    co_await Until([isKnown, end = Time::Real() + patience] { return isKnown() || Time::Real() > end; });
    if (!isKnown()) SPFacebook::Instance()->LoadUserData();
  }
  if (const auto user = SPFacebook::LoggedInUser()) FetchProviderAndShowInfoPopup(user->Email);
}

// Whenever the answer comes, it waits for the title, for the connect screen or for a map that nothing covers.
Task<> QivFireAuthManager::ShowLoginIssue(ProviderNames names, std::string email) {
  co_await Until(&CanTellPlayer);
  // Checked after the wait, during which the player may have signed out or another task may have
  // told him. The key is set before the popup opens, with no wait between, so two tasks can't both
  // show it.
  if (!IsAddressInUse(email) || Preferences::Has(toldIssuePPKey)) co_return;
  Preferences::SetInt(toldIssuePPKey, 1);
  onLoginIssue->Raise(names);
  LoginIssueInfoPopup::Open(names);
}

void QivFireAuthManager::FetchProviderAndShowInfoPopup(const std::string& email) {
  if (!QivExtensions::IsValid(email)) return;
  FetchProvidersForEmailAsync(email,
                              [this, email](const ProviderNames& names) { StartTask(ShowLoginIssue(names, email)); });
}

void QivFireAuthManager::FetchProvidersForEmailAsync(const std::string& email,
                                                     const Action<const ProviderNames&>& fetched) {
  Auth->FetchProviders(
      email, Awaited([fetched, this](const Outcome& outcome) {
        if (outcome.error == AuthError::Unreachable) TryLoginsLater();
        if (outcome.isCancelled) return LogError("FetchProvidersForEmailAsync is cancelled");
        if (outcome.error != AuthError::None) {
          return LogError("FetchProvidersForEmailAsync  encountered an error: " + EnumName(outcome.error));
        }
        Log(outcome.providers.empty() ? "Email address is not associated with any providers."
                                      : "Email address is associated with the following providers:");
        ProviderNames names;
        for (const std::string& id : outcome.providers) {
          Log("Provider: " + id);
          // Both Authentication::GOOGLE and PLAY_GAMES become \"GOOGLE\", so a name can appear
          // twice. An unknown id appears as \"ANONYMOUS\".
          names.push_back(EnumName(GetMyLoginProvider(id)));
        }
        Log("FetchProvidersForEmailAsync completed");
        fetched(names);
      }));
}
