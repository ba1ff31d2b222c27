/*
 * Keeps an account of the authentication service open for the player and remembers which login
 * last succeeded. Init subscribes to the service and to the login managers; a new user id travels
 * through AuthStateChanged to UserChanged, which stores mUser and userID and tells the backend
 * client. While there is no account, StartFirebaseAuth asks for an anonymous one and a task
 * repeats the request with growing pauses. LoginSuccess records a login and announces it, and
 * Logout signs out and begins again with an anonymous account. Answers of the service are brought
 * to the main thread before they touch this state.
 */
#include "social/account/QivFireAuthManager.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "backend/Qivas.h"
#include "backend/QivasLogin.h"
#include "core/QivMainThreadDispatcher.h"
#include "core/net/QivReachability.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Preferences.h"
#include "services/Asking.h"
#include "services/Services.h"
#include "social/account/MailLoginManager.h"
#include "social/account/RecordOwner.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"

namespace {

// In the order of both AuthType and MyLoginProvider.
const List<std::string> providerIds = {Authentication::ANONYMOUS, Authentication::FACEBOOK, Authentication::GOOGLE,
                                       Authentication::APPLE, Authentication::EMAIL};

}  // namespace

bool QivFireAuthManager::HasFacebookSession() {
  return FacebookManager::HasInstance() && FacebookManager::Instance()->IsValidLogin();
}

bool QivFireAuthManager::HasPlayGamesSession() {
  return SocialLoginManager::HasInstance() && SocialLoginManager::Instance()->IsValidPlayGamesLogin();
}

// Any provider but Facebook is answered with the Play Games player id. SignInUsingCredential
// compares the value from before a request with the present one to see whether the session has
// changed hands.
std::string QivFireAuthManager::SessionOwner(MyLoginProvider provider) {
  if (provider == MyLoginProvider::FACEBOOK) return HasFacebookSession() ? FacebookManager::Instance()->UserId() : "";
  return HasPlayGamesSession() ? SocialLoginManager::Instance()->PlayGamesPlayerId() : "";
}

// The enum value is the index into providerIds: Apple is 3 and gives Authentication::APPLE. A
// value outside the list falls back to place 0, the anonymous id.
std::string QivFireAuthManager::GetProviderIdFromAuth(AuthType type) {
  const auto place = static_cast<size_t>(type);
  return providerIds[place < providerIds.size() ? place : 0];
}

// PLAY_GAMES isn't in the list and counts as Google. An id that the list doesn't hold becomes
// place 0, anonymous, instead of a negative enum value.
MyLoginProvider QivFireAuthManager::GetMyLoginProvider(const std::string& providerId) {
  if (providerId == Authentication::PLAY_GAMES) return MyLoginProvider::GOOGLE;
  return static_cast<MyLoginProvider>(std::max(providerIds.IndexOf(providerId), 0));
}

std::string QivFireAuthManager::UserId() const {
  const auto user = CurrentUser();
  return user ? user->id : "";
}

// Linking a login turns this true although the user id stays the same. Without a user, or with an
// empty provider list, it is false.
bool QivFireAuthManager::IsAuthLoggedIn() const {
  const auto user = CurrentUser();
  return user && std::ranges::any_of(user->providers, [](const auto& id) { return id != Authentication::ANONYMOUS; });
}

bool QivFireAuthManager::IsAuthLogin(AuthType type) const {
  const auto user = CurrentUser();
  return user && user->providers.Contains(GetProviderIdFromAuth(type));
}

// A missing record also reads as ANONYMOUS. Where the difference matters, as in UserChanged,
// Preferences::Has must be asked as well.
std::string QivFireAuthManager::LastSuccessLogin() {
  std::string last = Preferences::GetText(lastLoginPPKey, "ANONYMOUS");
  ::Log::Message("last login : " + last);
  return last;
}

// --- the account

void QivFireAuthManager::Init() {
  QivSingleton::Init();
  Auth = Service<Authentication>::Get();
  // Kept in a member because OnDestroyed has to take the same handler off again. It only passes
  // the call on to the main thread, where mUser and userID are changed.
  stateChanged = [follow = Action<>(this, &QivFireAuthManager::AuthStateChanged)] { Threads::OnMain(follow); };
  if (Auth) Auth->StateChanged.Add(stateChanged);
  // Picks up a user who was there before the subscription, so that userID is set before the logins
  // below are looked at.
  AuthStateChanged();
  // The network may turn out to be missing only when the first request fails.
  if (!IsLoggedIn()) QivReachability::InternetAvailable->AddOnce(this, &QivFireAuthManager::StartFirebaseAuth);
  // Without a reachability manager the request is simply tried. If the event above comes later as
  // well, StartFirebaseAuth does nothing once there is an account.
  if (!QivReachability::HasInstance() || !QivReachability::Instance()->IsOffline()) StartFirebaseAuth();

  FacebookManager::OnLogin->AddOnce(this, &QivFireAuthManager::FbLogin);
  FacebookManager::OnLogout->AddOnce(this, &QivFireAuthManager::FbLogout);
  SocialLoginManager::OnPlayGamesLogin->AddOnce(this, &QivFireAuthManager::PlayGamesLogin);
  SocialLoginManager::OnPlayGamesLogout->AddOnce(this, &QivFireAuthManager::PlayGamesLogout);
  MailLoginManager::Instance();
  MailLoginManager::OnLogout->AddOnce(this, &QivFireAuthManager::MailLogout);

  // Sessions that have outlived the last run have told of themselves before this manager was there.
  if (IsLoggedIn() && HasFacebookSession()) FbLogin();
  if (IsLoggedIn() && HasPlayGamesSession()) PlayGamesLogin();
}

void QivFireAuthManager::OnDestroyed() {
  // The handler must come off while Auth is still set. Afterwards CurrentUser gives null and
  // IsLoggedIn is false.
  if (Auth) Auth->StateChanged.Remove(stateChanged);
  Auth = nullptr;
}

Authentication::Done QivFireAuthManager::OnMainThread(Done next) {
  return [self = Ref(this), next](const Outcome& outcome) {
    Threads::OnMain([=] {
      // Tested on the main thread, just before the call, because the manager may go between the
      // answer and its turn here.
      if (self) next(outcome);
    });
  };
}

void QivFireAuthManager::StartFirebaseAuth() {
  Log("StartFirebaseAuth isAuthValid:" + BoolText(isAuthValid()) + " IsLoggedIn:" + BoolText(IsLoggedIn()));
  if (!IsLoggedIn()) SignInAnonymously();
}

void QivFireAuthManager::SignInAnonymously() {
  if (!Auth) return;
  const auto answered = OnMainThread([this](const Outcome& outcome) {
    // Stands before the check for cancelling, so a cancelled request is repeated too. One waiting
    // task is enough, however many requests fail.
    if (!outcome.user && !nextAccount.IsRunning()) nextAccount = StartTask(AskForAccountAgain());
    if (outcome.isCancelled) return LogError("SignInAnonymously is cancelled");
    if (!outcome.user) return LogError("SignInAnonymously  encountered an error: " + EnumName(outcome.error));
    mUser = outcome.user;
    secondsToNextAccount = secondsToNextTry;
    if (!IsAuthLoggedIn()) LoginSuccess(MyLoginProvider::ANONYMOUS);  // else the service was only slow to find him
    Log("SignInAnonymously Success");
  });
  AskUntilAnswered(answered, [self = Ref(this)](const auto& answer) {
    // Looked at when the request is about to go out: an account that has come meanwhile makes it
    // needless.
    if (self && !self->IsLoggedIn()) self->Auth->SignInAnonymously(answer);
  });
}

// Nothing goes without an account, so a refusal isn't the last word, whatever it was for. Some networks block the
// service for good, but who has left such a one shall not wait for long.
Task<> QivFireAuthManager::AskForAccountAgain() {
  constexpr double most = 60;
  co_await RealSeconds(secondsToNextAccount);
  // The pauses are 10, 20 and 40 seconds, then 60 each time, since twice 40 is cut to 60. A
  // success in SignInAnonymously sets them back to 10.
  secondsToNextAccount = std::min(2 * secondsToNextAccount, most);
  co_await Until([] { return QivReachability::Instance()->IsReachable(); });
  // Cleared before the new request. Otherwise this very task would still count as running, and a
  // refusal that comes at once would plan no further attempt.
  nextAccount = {};
  StartFirebaseAuth();
}

void QivFireAuthManager::AuthStateChanged() {
  try {
    // Linking keeps the id and so doesn't count as a change of user. A sign-out leaves userID
    // standing, which is why the same user coming back isn't taken for a new one.
    if (const auto user = CurrentUser(); user && user->id != userID) UserChanged(user);
  } catch (const std::exception&) {
    QivFirebaseCrashlytics::SendErrorReport(
        "qivfireauthmanager.authstatechanged",
        Format("Auth==null: {0}, Auth.CurrentUser==null: {1}, mUser==null: {2}, userID: {3}", BoolText(!Auth),
               BoolText(!CurrentUser()), BoolText(!mUser), userID));
  }
  onUserChanged->Raise();
}

void QivFireAuthManager::UserChanged(const Shared<const Authentication::User>& user) {
  // Must be read before userID is overwritten below. It is true once in a run, as userID isn't
  // emptied again.
  const bool isFirstUser = userID.empty();
  isLoginOfStart = isFirstUser && IsAuthLoggedIn();
  if (isFirstUser && !IsAuthLoggedIn()) RecordOwner::StartedWithoutLogin(user->id);
  // The backend client drops the former user first. It is activated again further down, and there
  // only for an account with a real login.
  if (Qivas::HasInstance()) Qivas::Instance()->UserLoggedOut();
  mUser = user;
  userID = user->id;
  const std::string line = Format("SUCCESS SIGN-in {0} , Auth:{1} Fb:{2} Email:{3}", userID, BoolText(IsAuthLoggedIn()),
                                  BoolText(IsFbLoggedIn()), BoolText(IsEmailLoggedIn()));
  QivLog::WarnGreen(line);
  Log(line);
  // The last run may have ended between a logout or a login and its record.
  if (isFirstUser && !IsAuthLoggedIn() && LastSuccessLogin() != "ANONYMOUS") LoginSuccess(MyLoginProvider::ANONYMOUS);
  if (!IsAuthLoggedIn() || !Qivas::HasInstance()) return;
  Qivas::Instance()->Activate();
  // Either nothing was ever recorded, or the run began in an account with a login while the record
  // still says ANONYMOUS.
  if (!Preferences::Has(lastLoginPPKey) || (isFirstUser && LastSuccessLogin() == "ANONYMOUS")) {
    RecordLoginOfOldInstall();
  }
}

// The sessions are asked before the mail login, because TryLinkEmail can add a mail login to a
// Facebook or Google account, and it would then hide how the player came in. If nothing fits, no
// record is written.
void QivFireAuthManager::RecordLoginOfOldInstall() {
  Log("Update case: pref not found");
  if (HasFacebookSession()) {
    LoginSuccess(MyLoginProvider::FACEBOOK);
  } else if (HasPlayGamesSession()) {
    LoginSuccess(MyLoginProvider::GOOGLE);
  } else if (IsEmailLoggedIn()) {
    LoginSuccess(MyLoginProvider::EMAIL);
  } else if (QivasLogin::Instance()->HasAuth(MyLoginProvider::APPLE)) {
    LoginSuccess(MyLoginProvider::APPLE);
  }
}

void QivFireAuthManager::LoginSuccess(MyLoginProvider provider) {
  // Queued, so a caller that goes on still reads the old record. For the anonymous kind the record
  // is all that happens; for others it is saved before the listeners run.
  QivMainThreadDispatcher::Instance()->Enqueue([provider] {
    ::Log::Message("LoginSuccess " + EnumName(provider));
    Preferences::SetText(lastLoginPPKey, EnumName(provider));
    Preferences::Save();
    if (provider == MyLoginProvider::ANONYMOUS) return;
    Log("firebase login called");
    RecordOwner::SignedIn();
    onLogin->Raise();
  });
}

void QivFireAuthManager::Logout() {
  Log(">>Logout called");
  // Has to come first: SignInAnonymously below sends nothing while there is still a user.
  if (Auth) Auth->SignOut();
  RecordOwner::SignedOut();
  onLogout->Raise();
  // The old record is needed here, so LoginSuccess may overwrite it only afterwards. If closing
  // the session leads to FbLogout, that finds no Facebook login in the account and doesn't enter
  // Logout again.
  if (!IsLastLoginFacebook() && !Preferences::GetText(fbTokenPPKey).empty()) {
    FacebookManager::Instance()->Logout();
    Preferences::Delete(fbTokenPPKey);
  }
  LoginSuccess(MyLoginProvider::ANONYMOUS);
  SignInAnonymously();
}

Task<> QivFireAuthManager::RemovePersistedUser(Action<> done) {
  constexpr const char* removedKey = "lastAuthLogin";
  if (IsLoggedIn() && !Preferences::Has(removedKey)) {
    ::Log::Message("Clearing persistance auth login data");
    // Shared and atomic because the service answers on a thread of its own while the loop below
    // looks once a frame. It is set whatever the outcome, and the sign-out follows even if the
    // deletion was refused.
    const auto isDeleted = std::make_shared<std::atomic<bool>>();
    Auth->DeleteUser([isDeleted](const Outcome&) { *isDeleted = true; });
    while (!*isDeleted) co_await NextFrame();
    Auth->SignOut();
  }
  // Set also when there was nothing to delete, so that a later call spares an account made since.
  Preferences::SetInt(removedKey, 1);
  done();
}

// --- what the logins tell

void QivFireAuthManager::FbLogin() {
  Log("Login provide : Facebook  IsValidLogin:" + BoolText(HasFacebookSession()) +
      " IsFbLoggedInAuth:" + BoolText(IsFbLoggedIn()));
  // The test for an existing link makes it harmless to call this from the event, from Init and
  // from TryLoginsAgain.
  if (HasFacebookSession() && !IsFbLoggedIn()) SignInWithFacebook(FacebookManager::Instance()->TokenString());
}

void QivFireAuthManager::PlayGamesLogin() {
  Log("Login provide : PlayGamesLogin IsValidLogin:" + BoolText(HasPlayGamesSession()) +
      " IsGoogleLoggedInAuth:" + BoolText(IsPlayGamesLoggedIn()));
  if (HasPlayGamesSession() && !IsPlayGamesLoggedIn()) {
    SignInWithPlayGames(SocialLoginManager::Instance()->PlayGamesAuthToken());
  }
}

void QivFireAuthManager::MailLogin() {
  if (const auto login = MailLoginManager::ReadStoredLogin()) {
    SignInWithEmail(login->email, login->authToken, login->isNewLogin);
  }
}

void QivFireAuthManager::FbLogout() {
  Log(" fb logout");
  // The session had not reached the account, so only its mark goes and the account stays.
  if (!IsFbLoggedIn()) return Preferences::Delete(fbTokenPPKey);
  Logout();
  QivasLogin::Instance()->LogoutProvider(MyLoginProvider::FACEBOOK);
}

void QivFireAuthManager::PlayGamesLogout() {
  Log(" Play Games logout : IsPlayGamesLoggedIn:" + BoolText(IsPlayGamesLoggedIn()));
  if (!IsPlayGamesLoggedIn()) return;
  Logout();
  QivasLogin::Instance()->LogoutProvider(MyLoginProvider::GOOGLE);
}

void QivFireAuthManager::MailLogout() {
  Log("Mail logout");
  if (IsEmailLoggedIn()) Logout();
}

void QivFireAuthManager::AppleLogout() {
  Log(" Apple logout");
  if (IsAppleLoggedIn()) Logout();
}

void QivFireAuthManager::Log(const std::string& message) {
  const std::string line = "[QivFireAuthManager]\t[" + message + "]";
  ::Log::Message(line);
  QivLog::InfoOrange(line);
}

void QivFireAuthManager::LogError(const std::string& message) {
  const std::string line = "[QivFireAuthManager]\t[Error: " + message + "]";
  ::Log::Message(line);
  QivLog::WarnOrange(line);
}
