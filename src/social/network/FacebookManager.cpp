/*
 * Takes the player through a Facebook login and the work that follows it. Login and
 * LoginWithFriendsPermission go straight to LoggedIn when nothing has to be asked; otherwise
 * AskForLogin starts the login and OnAuth takes the answer. LoggedIn waits for the network if it
 * must, then starts AfterLogin and raises OnLogin. The token is read from SocialNetwork each time
 * and not kept here, so checks after a wait see the present state.
 */
#include "social/network/FacebookManager.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "core/net/QivReachability.h"
#include "engine/storage/Preferences.h"
#include "services/Services.h"
#include "social/account/QivFireAuthManager.h"
#include "social/account/QivLoginReporter.h"
#include "social/network/SPFacebook.h"
#include "social/sharing/FbAppRequestManager.h"

namespace {

SocialNetwork::AccessToken TokenOrEmpty() {
  return Service<SocialNetwork>::Get()->Token().value_or(SocialNetwork::AccessToken());
}

FbUser MeOrEmpty() {
  const auto user = SPFacebook::LoggedInUser();
  return user ? *user : FbUser();
}

}  // namespace

bool FacebookManager::IsLoggedIn() const { return Service<SocialNetwork>::Get()->Token().has_value(); }
std::string FacebookManager::UserId() const { return TokenOrEmpty().userId; }
std::string FacebookManager::TokenString() const { return TokenOrEmpty().text; }
std::string FacebookManager::GetMyName() const { return MeOrEmpty().Name; }
std::string FacebookManager::GetMyFirstName() const { return MeOrEmpty().FirstName; }

bool FacebookManager::HasGrantedFriendsPermissions() const {
  return IsValidLogin() && SPFacebook::Instance()->HasFriendsPermission();
}

void FacebookManager::Init() {
  QivSingleton::Init();
  // Added before the instance is used below, so that the end of its start isn't missed.
  SPFacebook::OnInitCompleteAction->AddOnce(this, &FacebookManager::OnInit);
  QivLog::Dbg(SPFacebook::Instance()->gameObject->Name());
}

void FacebookManager::OnInit() {
  SPFacebook::OnInitCompleteAction->Remove(this, &FacebookManager::OnInit);
  SetUserConsentForTracking();
  // A token that is already there at the start leads into Login without a tap.
  if (IsLoggedIn()) Login();
}

void FacebookManager::SetUserConsentForTracking() { SPFacebook::Instance()->EnableAdvertiserTracking(true); }

void FacebookManager::Login() { IsValidLogin() ? LoggedIn() : AskForLogin(); }

void FacebookManager::LoginWithFriendsPermission() {
  // A player who is logged in but hasn't granted the friends permission is asked again here, where
  // Login would go on to LoggedIn.
  const bool isGranted = HasGrantedFriendsPermissions();
  QivLog::Info("FacebookManager.LoginWithFriendsPermission HasGrantedFriendsPermissions : " + BoolText(isGranted));
  isGranted ? LoggedIn() : AskForLogin();
}

void FacebookManager::AskForLogin() {
  QivasTournamentManager::Instance()->AskBeforeLogin();
  Preferences::Delete(QivFireAuthManager::toldIssuePPKey);
  QivFireAuthManager::HasLeftFacebook = false;
  SPFacebook::OnAuthCompleteAction->AddOnce(this, &FacebookManager::OnAuth);
  SPFacebook::Instance()->Login();
}

// The text of the result carries the token, and goes to no log.
void FacebookManager::OnAuth(const SocialNetwork::Reply& result) {
  // The state of the login after the answer decides, not the result, which only serves the logs.
  IsValidLogin() ? LoggedIn() : QivLog::Warn("Failed to Facebook log in:" + result.error);
  QivFirebaseCrashlytics::SendLog("Facebook login with reason " + result.error + " " + BoolText(result.isCancelled));
}

void FacebookManager::LoggedIn() {
  if (!QivReachability::HasInstance()) return;
  // LoggedIn is its own listener while it waits for the network. Taking it off first keeps it from
  // being added twice when the phone is still offline, and from running again at each later return
  // of the network.
  QivReachability::InternetAvailable->Remove(this, &FacebookManager::LoggedIn);
  if (!IsValidLogin()) return;  // logged out while it waited for the network
  if (QivReachability::Instance()->IsOffline()) {
    return QivReachability::InternetAvailable->Add(this, &FacebookManager::LoggedIn);
  }
  SPFacebook::Instance()->LoadPermissions();
  StartTask(AfterLogin());
  // An exception from a listener ends here in the log and doesn't reach the caller; AfterLogin has
  // been started before it.
  try {
    OnLogin->Raise();
  } catch (const std::exception& error) {
    QivLog::Error(std::string("LoggedIn: Exception occurred in OnLogin. Message: ") + error.what());
  }
}

Task<> FacebookManager::AfterLogin() {
  // Both listeners are in place before the request, so a quick answer isn't lost.
  SPFacebook::OnUserDataRequestCompleteAction->AddOnce(this, &FacebookManager::OnUserDataLoaded);
  SPFacebook::OnFriendsDataRequestCompleteAction->AddOnce(this, &FacebookManager::OnFriendsDataLoaded);
  SPFacebook::Instance()->LoadUserData();
  co_await Seconds(1.5);
  FbAppRequestManager::Instance()->Initialize();
  // The reward is for progress that is safe, so it waits for the account.
  co_await Until([this] { return !IsValidLogin() || QivFireAuthManager::Instance()->IsFbLoggedIn(); });
  // The wait also ends when the Facebook login is gone, so this second check tells the two endings
  // apart: without a login there is no report.
  if (IsValidLogin()) QivLoginReporter::Instance()->ReportFbLogin();
}

void FacebookManager::OnUserDataLoaded(const Shared<FbUserResult>& result) {
  SPFacebook::OnUserDataRequestCompleteAction->Remove(this, &FacebookManager::OnUserDataLoaded);
  // Null has to be caught before IsSucceeded is called on the result.
  if (!result) return QivLog::Error("Failed to load Facebook user data: result is null");
  if (result->IsSucceeded()) return QivLog::Info("Facebook User Data loaded successfully");
  const std::string line =
      "Failed to load Facebook user data: " + (result->Error.empty() ? "Unknown error" : result->Error);
  QivLog::Error(line);
  QivFirebaseCrashlytics::SendLog(line);
}

void FacebookManager::OnFriendsDataLoaded(const FbFriendsResult& result) {
  SPFacebook::OnFriendsDataRequestCompleteAction->Remove(this, &FacebookManager::OnFriendsDataLoaded);
  if (result.IsSucceeded()) return QivLog::Info("Facebook Friends Data loaded successfully");
  QivLog::Error("Failed to load Facebook user friends data: " + result.Error);
  QivFirebaseCrashlytics::SendLog("Failed to load Facebook user data: " + result.Error);
}

void FacebookManager::Logout() {
  // Without a token OnLogout isn't raised, so listeners don't hear of a logout when nobody was
  // logged in.
  if (!IsLoggedIn()) return;
  SPFacebook::Instance()->Logout();
  OnLogout->Raise();
}
