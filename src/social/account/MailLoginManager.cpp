/*
 * Logs a player in by mail with a one-time code. SendOtpAPI requests the code, ValidateOtpUserAPI
 * exchanges it for a secret, and QivFireAuthManager signs in while WatchCompletion waits for the
 * result. The state in mailLogin is sealed into the preferences along the way, so OnStarted can
 * resume at the step that was reached. The record is deleted once the login is complete or has
 * been tried too often.
 */
#include "social/account/MailLoginManager.h"

#include "backend/CredentialRecords.h"
#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "core/helpers/QivExtensions.h"
#include "engine/base/Crypto.h"
#include "engine/world/Time.h"
#include "services/Services.h"
#include "services/accounts/KeyStore.h"
#include "social/account/QivFireAuthManager.h"

namespace {

// Whoever gets it may log it, so the backend's own words stay here: they may hold the player's secret.
constexpr const char* refusal = "The backend has refused.";

// What the parser says of a broken text quotes it, so here it says nothing.
template <class Response>
Shared<Response> ReadInSilence(const std::string& text) {
  try {
    // Callers get null for a text that can't be read and treat it like a refusal.
    return Records::FromText<Shared<Response>>(text);
  } catch (const std::runtime_error&) {
    return nullptr;
  }
}

}  // namespace

// These names are the format of the stored record: a renamed one would no longer match logins
// saved before.
void MailLogin::Describe(Members<MailLogin>& members) {
  members("loginAttempt", &MailLogin::loginAttempt);
  members("email", &MailLogin::email);
  members("otp", &MailLogin::otp);
  members("authToken", &MailLogin::authToken);
  members("isNewLogin", &MailLogin::isNewLogin);
}

Shared<MailLogin> MailLoginManager::ReadStoredLogin() {
  if (!Preferences::Has(mailLoginPPKey)) return nullptr;
  // Null comes back both when nothing is stored and when the text can't be opened with the
  // device's key, so callers can't tell the two apart.
  const auto text = Crypto::Open(Preferences::GetText(mailLoginPPKey), Service<KeyStore>::Get()->Key());
  return text ? QivJsonConvert::Deserialize<Shared<MailLogin>>(*text) : nullptr;
}

void MailLoginManager::SaveMailLoginData() const {
  Preferences::SetText(mailLoginPPKey,
                       Crypto::Seal(QivJsonConvert::Serialize(mailLogin), Service<KeyStore>::Get()->Key()));
  // Saved at once, since the record exists to survive the end of the game.
  Preferences::Save();
}

void MailLoginManager::DeleteMailLoginSaveData() {
  Preferences::Delete(mailLoginPPKey);
  Preferences::Save();
}

bool MailLoginManager::IsValidLogin() const { return QivFireAuthManager::Instance()->IsEmailLoggedIn(); }

// A login that the end of the game has cut short goes on.
void MailLoginManager::OnStarted() {
  if (!Preferences::Has(mailLoginPPKey)) return;
  const auto stored = ReadStoredLogin();
  // An existing login makes the record useless, and the attempt limit stops a login that keeps
  // failing from being resumed at every start.
  if (IsValidLogin() || (stored && stored->loginAttempt >= MOST_ATTEMPTS)) return DeleteMailLoginSaveData();
  if (stored) mailLogin = *stored;
  // The token is checked first because it comes later in the sequence: with it the code has
  // already been accepted and only the sign-in remains. With just a code, the code is sent again.
  if (!mailLogin.authToken.empty()) {
    QivFireAuthManager::Instance()->MailLogin();
    CheckMailLoginCompleted();
  } else if (!mailLogin.otp.empty()) {
    ValidateOtpUserAPI(mailLogin.email, mailLogin.otp, {}, {});
  }
  // Counted at each resumption and stored straight away, so that an attempt cut short by the end
  // of the game counts too.
  mailLogin.loginAttempt++;
  SaveMailLoginData();
}

// The transport would wait for an account for ever, and the player with it behind buttons that are switched off.
Task<> MailLoginManager::Post(std::string endpoint, std::string json, Answered answered) {
  // The parameters are taken by value because this coroutine goes on after its caller has
  // returned; references could be dangling after the first wait.
  const double limit = Time::Real() + QivasAPI::CLIENT_TIMEOUT;
  co_await Until([limit] { return Qivas::IsInitialized() || Time::Real() >= limit; });
  // The wait ends either with an account or at the time limit, so it has to be checked again which
  // one it was. In both cases the caller gets an answer.
  if (Qivas::IsInitialized()) {
    co_await QivasAPI::CallGlobalLambdaProxy(endpoint, json, answered);
  } else {
    answered(false, "Nobody is signed in.");
  }
}

void MailLoginManager::SendOtpAPI(const std::string& email, const Failed& failed, const Action<>& succeeded) {
  // A new request drops the earlier login, so an old code or token can't be mixed with the new
  // address.
  mailLogin = {};
  SendOtpRequest request;
  request.Username = email;
  StartTask(Post(QivasAPI::SEND_OTP, QivExtensions::ToJson(request), [=, this](bool success, const std::string& text) {
    if (!success) return failed(text);
    const auto response = ReadInSilence<SendOtpResponse>(text);
    if (!response) return failed(refusal);
    // Set before the callbacks run, so that they can already read whether the account is new.
    mailLogin.isNewLogin = response->IsNewLogin;
    response->IsSuccess() ? succeeded() : failed(refusal);
  }));
}

void MailLoginManager::ValidateOtpUserAPI(const std::string& email, const std::string& otp, const Failed& failed,
                                          const Action<>& succeeded) {
  ValidateOtpRequest request;
  request.Username = mailLogin.email = email;
  request.Otp = mailLogin.otp = otp;
  // Stored before the request goes out; if the game ends while waiting, OnStarted finds the code
  // and sends it again.
  SaveMailLoginData();
  const auto answered = [=, this](bool success, const std::string& text) {
    if (!success) {
      QivLog::Warn("False :TestValidateOtpUserAPI: " + text);
      return failed(text);
    }
    const auto response = ReadInSilence<ValidateOtpResponse>(text);
    if (!response) return failed(refusal);
    // A success without a secret is useless for the sign-in and is refused as well.
    if (!response->IsSuccess() || response->Secret.empty()) return failed(refusal);
    mailLogin.authToken = response->Secret;
    mailLogin.email = email;
    // The token is stored before the sign-in starts, so a restart from here on skips the code.
    SaveMailLoginData();
    QivFireAuthManager::Instance()->MailLogin();
    CheckMailLoginCompleted();
    // This reports that the code was accepted; the sign-in may still be running, and its end is
    // announced by OnLoginCompleted.
    succeeded();
  };
  StartTask(Post(QivasAPI::VALIDATE_OTP, QivExtensions::ToJson(request), answered));
}

void MailLoginManager::GetSecretKeyAPI(const std::string& email, const Action<const std::string&>& found) const {
  // With no token, or one for another address, found isn't called at all, so a caller mustn't wait
  // for it.
  if (!mailLogin.authToken.empty() && mailLogin.email == email) found(mailLogin.authToken);
}

void MailLoginManager::CheckMailLoginCompleted() {
  // The earlier watch is stopped first; two of them would raise OnLoginCompleted twice for one
  // login.
  MailLoginCompletedCor.Stop();
  MailLoginCompletedCor = StartTask(WatchCompletion());
}

Task<> MailLoginManager::WatchCompletion() {
  co_await Until([this] { return IsValidLogin(); });
  // Listeners are told before the state is cleared, so they can still ask GetSecretKeyAPI for the
  // token.
  OnLoginCompleted->Raise();
  mailLogin = {};
  DeleteMailLoginSaveData();
}

void MailLoginManager::Logout() {
  Log::Message("isvalid: " + BoolText(IsValidLogin()));
  if (!IsValidLogin()) return;
  // Here the state is cleared before the event, the reverse of WatchCompletion, so OnLogout
  // listeners find no token left.
  mailLogin = {};
  DeleteMailLoginSaveData();
  OnLogout->Raise();
  Log::Message("Mail: OnLogout: ");
}
