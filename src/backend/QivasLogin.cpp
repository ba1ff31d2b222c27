/*
 * Turns Facebook, Google and Apple tokens into one cloud identity and remembers its id and
 * provider names between starts. A login waits a moment, puts its token into the shared
 * credentials, asks the service for keys and then for the identity id, and ends by raising
 * OnQivasLogin. Refused requests drop a login or the whole identity and are tried again later.
 * Tokens live in the credentials object and provider names in the cached record, so the two can
 * differ, above all just after a start.
 */
#include "backend/QivasLogin.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "backend/Qivas.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/world/Tween.h"
#include "services/Services.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

namespace {

// Five days. Logins that the player makes openly don't wait for it.
constexpr float hoursBetweenSilentLogins = 120;
constexpr float loginDelay = 3;  // seconds
constexpr float longestRetryDelay = 30;

}  // namespace

void QivasLogin::CachedCognitoCredentials::AddLogin(const std::string& provider) {
  // Every refresh adds the same names again, so a known one is skipped. Empty is what
  // GetProviderString gives for a login that the cloud doesn't know.
  if (!provider.empty() && !LoginProviders.Contains(provider)) LoginProviders.push_back(provider);
}

void QivasLogin::CachedCognitoCredentials::Describe(Members<CachedCognitoCredentials>& members) {
  members("AccessKeyId", &CachedCognitoCredentials::AccessKeyId).NotDefault();
  members("SecretAccessKey", &CachedCognitoCredentials::SecretAccessKey).NotDefault();
  members("SessionToken", &CachedCognitoCredentials::SessionToken).NotDefault();
  members("CognitoId", &CachedCognitoCredentials::CognitoId);
  members("LoginProviders", &CachedCognitoCredentials::LoginProviders);
}

std::string QivasLogin::GetProviderString(MyLoginProvider provider) {
  switch (provider) {
    case MyLoginProvider::FACEBOOK:
      return FB_PROVIDER;
    case MyLoginProvider::GOOGLE:
      return GOOGLE_PROVIDER;
    case MyLoginProvider::APPLE:
      return APPLE_PROVIDER;
    default:
      return "";
  }
}

CloudIdentity::Credentials& QivasLogin::CognitoCredentials() {
  // Made at first use, and made anew without any logins after LogoutAll has dropped the old one.
  if (!credentials) {
    credentials = MakeShared<CloudIdentity::Credentials>();
    *credentials = {Qivas::Instance()->IdentityPoolId, Region};
  }
  return *credentials;
}

bool QivasLogin::IsAuthLoggedIn() {
  // An id alone may be anonymous. Remembered names count as well, because after a start the tokens
  // are not there until the logins have run again.
  return IsLoggedIn() && (!CognitoCredentials().logins.IsEmpty() || !cached.LoginProviders.empty() || googleLoggedIn);
}

bool QivasLogin::HasAuth(MyLoginProvider provider) {
  const std::string name = GetProviderString(provider);
  // Without the test for an empty name, ANONYMOUS would be looked up as a provider.
  return !name.empty() && (cached.LoginProviders.Contains(name) || CognitoCredentials().logins.Contains(name));
}

MyLoginProvider QivasLogin::GetCurrentStyle() {
  using enum MyLoginProvider;
  // The order decides when several tokens are held: with Google and Facebook the answer is
  // FACEBOOK. Remembered names don't count here, so the answer is ANONYMOUS until a token has been
  // added.
  for (const MyLoginProvider provider : {FACEBOOK, GOOGLE, APPLE}) {
    if (CognitoCredentials().logins.Contains(GetProviderString(provider))) return provider;
  }
  return ANONYMOUS;
}

void QivasLogin::Init() {
  QivSingleton::Init();
  const auto stored =
      QivJsonConvert::DeserializeObscuredPrefs<Shared<CachedCognitoCredentials>>(PP_KEY_CACHED_CREDENTIALS);
  if (stored) cached = *stored;
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &QivasLogin::RefreshPause);
  FacebookManager::OnLogin->AddOnce(this, &QivasLogin::FbLoggedIn);
  FacebookManager::OnLogout->AddOnce(this, &QivasLogin::FbLoggedOut);
  // Called directly as well, since Facebook may have logged in before this object began to listen.
  // The same goes for Google below.
  FbLoggedIn();
  SocialLoginManager::OnPlayGamesLogin->AddOnce(this, &QivasLogin::GoogleLoggedIn);
  GoogleLoggedIn();
}

void QivasLogin::AppIsQuiting() {
  QivSingleton::AppIsQuiting();
  // Stops a waiting retry, which is tied to gameObject. The delayed login in LoginProvider isn't
  // tied to it and checks its own reference instead.
  Tween::Cancel(gameObject);
}

void QivasLogin::RefreshPause() {
  QivSingleton::RefreshPause();
  if (!LocalAnalytics::Instance()->IsContinuedSession) FbLoggedIn();
}

// --- logins

void QivasLogin::FbLoggedIn() {
  if (!FacebookManager::HasInstance() || !FacebookManager::Instance()->IsValidLogin()) return;
  LoginWhenDue(MyLoginProvider::FACEBOOK, FacebookManager::Instance()->IsSilentLogin(), "QivasLogin.FbLogin");
}

void QivasLogin::GoogleLoggedIn() {
  if (!SocialLoginManager::HasInstance() || !SocialLoginManager::Instance()->IsValidPlayGamesLogin()) {
    return QivLog::Info("QivasLogin: Google login is not connected");
  }
  const bool isSilent = SocialLoginManager::Instance()->IsSilentPlayGamesLogin();
  LoginWhenDue(MyLoginProvider::GOOGLE, isSilent, "QivasLogin.GoogleLogin");
  SocialLoginManager::OnPlayGamesLogout->AddOnce(this, &QivasLogin::GoogleLogout);
}

void QivasLogin::LoginWhenDue(MyLoginProvider provider, bool isSilent, const char* timer) {
  const auto timers = QivEventManager::Instance();
  // A silent login on day one starts the timer, and another on day three ends here, as 120 hours
  // have not passed. An open login on day three goes through and starts the timer anew.
  if (isSilent && !timers->IsReady(timer, true)) return;
  LoginProvider(provider);
  timers->ResetRegisterEventHours(timer, hoursBetweenSilentLogins);
}

void QivasLogin::LoginProvider(MyLoginProvider provider) {
  if (provider == MyLoginProvider::ANONYMOUS) {
    return QivLog::Info("Anonymous login is disbaled in qivas cognito. use firebase auth");
  }
  QivLog::Info("Provider Added: " + EnumName(provider));
  // The token is read after the delay and not before it, so it is the one that is valid when the
  // request goes out. This object may be gone by then, hence the check.
  Tween::Call(loginDelay, [self = Ref(this), provider] {
    if (!self) return;
    self->AddProvider(provider);
    self->RefreshCredentialsAsync(provider);
  });
}

void QivasLogin::AddProvider(MyLoginProvider provider) {
  std::string token;
  if (provider == MyLoginProvider::FACEBOOK) {
    token = FacebookManager::Instance()->TokenString();
  } else if (SocialLoginManager::HasInstance()) {
    if (provider == MyLoginProvider::GOOGLE) token = SocialLoginManager::Instance()->PlayGamesAuthToken();
    if (provider == MyLoginProvider::APPLE) token = SocialLoginManager::Instance()->AppleAuthToken();
  }
  // Without a token the logins stay as they were, and the refresh that follows in LoginProvider
  // works with those.
  if (!token.empty()) CognitoCredentials().logins.Set(GetProviderString(provider), token);
}

void QivasLogin::RemoveProvider(MyLoginProvider provider) {
  const std::string name = GetProviderString(provider);
  // Taken out of both places, because HasAuth is content with either.
  CognitoCredentials().logins.Remove(name);
  cached.RemoveLogin(name);
}

// Stored at once, or the next start would take the player for logged in.
void QivasLogin::LogoutProvider(MyLoginProvider provider) {
  RemoveProvider(provider);
  UpdateCachedCredentials();
  // While another provider is remembered, the present keys stay in use. With none left, new ones
  // are asked for under a token that is still held, or anonymously.
  if (cached.LoginProviders.empty()) RefreshCredentialsAsync(GetCurrentStyle());
}

// LogoutAll drops the old credentials, so AddProvider fills a new object that holds this one
// token. No request is sent from here: CredentialsRefused, which calls this, schedules it through
// RefreshCredentialsFailure.
void QivasLogin::SwitchProvider(MyLoginProvider myLogin) {
  if (QivToast::HasInstance()) QivToast::Instance()->Show(TextStrings::Get(Localization::ID_SWITCHING_USER_ACCOUNT));
  LogoutAll();
  AddProvider(myLogin);
}

void QivasLogin::LogoutAll() {
  QivLog::Warn("Logging out from Qivas");
  Service<CloudIdentity>::Get()->Clear();
  // Answers still on their way compare their credentials with this pointer in Then, and are
  // dropped once it has changed.
  credentials = nullptr;
  cached = {};
  UpdateCachedCredentials();
  Qivas::Instance()->UserLoggedOut();
  // Raised last, so that listeners find the identity already emptied in memory and in storage.
  OnQivasLogout->Raise();
}

void QivasLogin::UpdateCachedCredentials() const {
  // The three keys are written blank on purpose. They exist in memory alone and are fetched again
  // after a start.
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_CACHED_CREDENTIALS,
                                         CachedCognitoCredentials{"", "", "", cached.CognitoId, cached.LoginProviders});
}

// --- the service

// Goes on in the main thread, unless the identity was given up meanwhile.
CloudIdentity::Answered QivasLogin::Then(Continuation next, MyLoginProvider myLogin) {
  // Makes sure that there is an object to capture. The lambda shares ownership of it, so its
  // address can't be reused by a later identity and the comparison stays reliable.
  CognitoCredentials();
  return [self = Ref(this), asked = credentials, next, myLogin](const CloudIdentity::Answer& answer) {
    Threads::OnMain([=] {
      if (self && self->credentials == asked) (self.Get()->*next)(myLogin, answer);
    });
  };
}

void QivasLogin::RefreshCredentialsAsync(MyLoginProvider myLogin) {
  // This request takes the place of a retry that is still waiting.
  Tween::Cancel(pendingRetry);
  QivLog::Info(std::string("Region : ") + Region);
  Service<CloudIdentity>::Get()->GetCredentials(CognitoCredentials(), Then(&QivasLogin::CredentialsRefreshed, myLogin));
}

void QivasLogin::CredentialsRefreshed(MyLoginProvider myLogin, const CloudIdentity::Answer& answer) {
  // A refusal by the service may change the logins and is tried again. A failure on the client's
  // side is only logged, and the next login starts over.
  if (answer.failure == CloudIdentity::Failure::Service) return CredentialsRefused(myLogin, answer.message);
  if (answer.failure == CloudIdentity::Failure::Client) {
    const std::string line = answer.message + " : GetCredentialsAsync.ERROR : clientException ";
    QivLog::Warn(line);
    return QivFirebaseCrashlytics::SendLog(line);
  }
  cached.AccessKeyId = answer.keys.accessKeyId;
  cached.SecretAccessKey = answer.keys.secretAccessKey;
  cached.SessionToken = answer.keys.sessionToken;
  if (myLogin == MyLoginProvider::GOOGLE) googleLoggedIn = true;
  // From here on the names outlast the tokens, which is what lets IsAuthLoggedIn hold at the next
  // start.
  for (const auto& [provider, token] : CognitoCredentials().logins) cached.AddLogin(provider);
  UpdateCachedCredentials();
  GetCognitoId(myLogin);
  QivFirebaseCrashlytics::SendLog("RefreshCredentialsAsync " + EnumName(myLogin));
}

// When logins don't go together, the one of Facebook wins.
void QivasLogin::CredentialsRefused(MyLoginProvider myLogin, const std::string& message) {
  QivLog::Warn(message + " : GetCredentialsAsync.ERROR : ");
  QivFirebaseCrashlytics::SendLog(message + " : GetCredentialsAsync.ERROR");
  const auto says = [&](const char* words) { return message.find(words) != std::string::npos; };
  // The service tells its reasons only in words, so the text decides. A bad token costs just its
  // own login, and the other logins stay for the retry.
  if (message.starts_with("Invalid login token")) {
    RemoveProvider(myLogin);
  } else if (message.starts_with("Cannot merge these identities") || says("Logins don't match")) {
    // If Google is refused beside Facebook, Google is removed and the identity stays. If Facebook
    // is refused, the identity is given up and a new one starts with Facebook alone.
    myLogin == MyLoginProvider::FACEBOOK ? SwitchProvider(myLogin) : RemoveProvider(myLogin);
  } else if (says("is forbidden")) {
    SwitchProvider(myLogin);
  }
  // Follows every refusal, known or not. If no token is left, GetCurrentStyle gives ANONYMOUS in
  // Retry, and LoginProvider ends the series.
  RefreshCredentialsFailure();
}

void QivasLogin::GetCognitoId(MyLoginProvider myLogin) {
  QivLog::Warn("@@@@@QivasLogin.Get Cognito Id");
  // The id is already known, so the service isn't asked. The empty answer carries no id and leaves
  // the known one in place.
  if (myLogin == MyLoginProvider::ANONYMOUS && IsLoggedIn()) return CognitoIdReceived(myLogin, {});
  Service<CloudIdentity>::Get()->GetIdentityId(CognitoCredentials(), Then(&QivasLogin::CognitoIdReceived, myLogin));
}

void QivasLogin::CognitoIdReceived(MyLoginProvider, const CloudIdentity::Answer& answer) {
  if (answer.failure != CloudIdentity::Failure::None) {
    QivFirebaseCrashlytics::SendLog("Get Coginito Id Failed with Exception " + answer.message);
    if (answer.failure == CloudIdentity::Failure::Service) RefreshCredentialsFailure();
    return;
  }
  if (!answer.identityId.empty()) {
    cached.CognitoId = answer.identityId;
    QivFirebaseCrashlytics::SendLog("Get Cognito ID : " + CognitoId());
  }
  UpdateCachedCredentials();
  QivLog::Warn("Cognito User Id: " + CognitoId());
  // Activated before the event, so listeners of OnQivasLogin come after it. An anonymous id raises
  // the event without activating.
  if (IsAuthLoggedIn()) Qivas::Instance()->Activate();
  OnQivasLogin->Raise();
}

void QivasLogin::RefreshCredentialsFailure() {
  // At most one retry waits at a time.
  Tween::Cancel(pendingRetry);
  pendingRetry = Tween::Call(retryDelay, {this, &QivasLogin::Retry}, gameObject);
}

void QivasLogin::Retry() {
  // The waits grow as 2, 4, 8, 16 and then 30 seconds, as 32 is cut. LoginProvider adds its own
  // delay to each.
  retryDelay = std::min(retryDelay * 2, longestRetryDelay);
  LoginProvider(GetCurrentStyle());
}

Shared<QivasCloud::Client> QivasCloud::LambdaClient() {
  if (client) return client;
  const auto login = QivasLogin::Instance();
  const auto& lent = login->CachedCredentials();
  client = std::make_shared<Client>(Client{QivasLogin::Region, login->CognitoCredentials()});
  // Lent keys go before the identity. After a start they are blank until CredentialsRefreshed has
  // run, and a client made before that signs with the identity itself.
  if (!lent.IsEmpty())
    client->signsWith = CloudIdentity::Keys{lent.AccessKeyId, lent.SecretAccessKey, lent.SessionToken};
  return client;
}
