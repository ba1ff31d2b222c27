/*
 * Follows the player's identity and starts the exchange of scores and friends with the cloud once
 * there is a real login. Init creates the parts that do the work, but they are initialized only in
 * Connect, when the player and the device are known. Activate starts Connect, which waits for
 * identity and then for the network, tells its listeners, and makes the first refresh. Later
 * refreshes come from RefreshPause and are held back by the time of the last one, which a change
 * of user resets.
 */
#include "backend/Qivas.h"

#include "analytics/SingularSdkManager.h"
#include "backend/QivasAPI.h"
#include "backend/QivasLogin.h"
#include "backend/cloud/QivasScoreLoader.h"
#include "backend/cloud/QivasScoreManager.h"
#include "backend/cloud/QivasScoreSaver.h"
#include "backend/cloud/QivasUserDataManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/net/QivReachability.h"
#include "core/time/QivUnbiasedTime.h"
#include "services/Services.h"
#include "social/Communicator.h"
#include "social/account/QivFireAuthManager.h"
#include "social/account/RecordOwner.h"
#include "social/friends/QivasSocialMapManager.h"

namespace {

constexpr double minutesBetweenRefreshes = 5;

bool HasLinkedLogin() { return QivFireAuthManager::HasInstance() && QivFireAuthManager::Instance()->IsAuthLoggedIn(); }

}  // namespace

std::string Qivas::GameId() { return QivasAPI::Instance()->QivasGameId; }

std::string Qivas::FireAuthId() {
  return QivFireAuthManager::HasInstance() ? QivFireAuthManager::Instance()->UserId() : "";
}

// An anonymous account is enough here. Uploading scores asks for more, namely IsAuthConnected.
bool Qivas::IsInitialized() { return IsUserAuthorized() && QivIdentifiers::Instance()->HasAdvId(); }

bool Qivas::IsConnected() { return IsInitialized() && QivReachability::Instance()->IsReachable(); }

// The identity in the cloud outlives a logout by one run, and would give the anonymous account the player's record.
bool Qivas::IsAuthConnected() {
  if (HasLinkedLogin()) return true;
  return QivasLogin::HasInstance() && QivasLogin::Instance()->IsAuthLoggedIn() && !RecordOwner::HasSignedOut();
}

void Qivas::Init() {
  QivSingleton::Init();
  Initialize(Communicator::QIVAS_IDENTITY, false);
}

void Qivas::Initialize(const std::string& identityPool, bool enableLogging) {
  IdentityPoolId = identityPool;
  if (enableLogging) Service<CloudIdentity>::Get()->EnableDiagnostics(4096);
  // The parts exist from here on, though not yet initialized; SaveScoreNow and RecordChanged check
  // for the saver because they can be called earlier.
  ScoreManager = gameObject->Add<QivasScoreManager>();
  ScoreLoader = gameObject->Add<QivasScoreLoader>();
  ScoreSaver = gameObject->Add<QivasScoreSaver>();
  UserDataManager = gameObject->Add<QivasUserDataManager>();
  SocialMapManager = gameObject->Add<QivasSocialMapManager>();
  QivIdentifiers::Instance()->Initialize();
}

void Qivas::Save() {
  QivSingleton::Save();
  StopTasks();
}

void Qivas::RefreshPause() {
  QivSingleton::RefreshPause();
  RefreshData(false);
}

void Qivas::Activate() {
  QivLog::WarnGreen("Qivas.Activate. FireAuth:" + BoolText(HasLinkedLogin()) +
                    " CognitoAuth: " + BoolText(QivasLogin::Instance()->IsAuthLoggedIn()));
  if (!IsAuthConnected()) return;
  // With the earliest possible date the next refresh passes the interval check, even when it isn't
  // the first.
  lastRefresh = DateTime::Min();
  StartTask(Connect());
}

// The order matters: the managers need the account and the advertising id, so they are initialized
// after the first wait, and the listeners of OnConnected find them ready. The network is awaited
// separately, so being offline delays the event and the load but not the managers.
Task<> Qivas::Connect() {
  co_await Until(&IsInitialized);
  ScoreManager->Initialize();
  SocialMapManager->Initialize();
  UserDataManager->Initialize();
  co_await Until(&IsConnected);
  const auto login = QivasLogin::Instance();
  QivLog::Warn("[" + BoolText(login->IsAuthLoggedIn()) + "] Qivas is connected : " + login->CognitoId());
  OnConnected->Raise();
  SingularSdkManager::Instance()->SetCustomerId(FireAuthId());
  co_await NextFrame();
  RefreshData(true);
}

// The loader learns of the change before Activate can start a load for the new user. The time is
// reset here too, because Activate returns before its own reset when there is no real login.
void Qivas::UserLoggedOut() {
  ScoreLoader->IdentityChanged();
  lastRefresh = DateTime::Min();
  Activate();
}

void Qivas::RefreshData(bool first) {
  const DateTime now = DateTime::Now();
  // Taken off before the check, so that without a real login the clock catching up starts no load.
  // A refresh that goes ahead puts it back, and never twice.
  QivUnbiasedTime::TimeCaughtUp->Remove(ScoreLoader.Get(), &QivasScoreLoader::LoadWhatIsDue);
  // Being first lifts the interval but not the need for a login. After a refresh at 12:00:00, one
  // at 12:05:00 is still ignored, as exactly 5 minutes don't suffice; one at 12:06:00 goes ahead.
  if (!IsAuthConnected() || (!first && (now - lastRefresh).TotalMinutes() <= minutesBetweenRefreshes)) {
    return QivLog::Warn(" ---- Ignoring RefreshData: ---- " + BoolText(first));
  }
  // Set before the loads begin, so the interval runs whether or not they succeed.
  lastRefresh = now;
  QivLog::Info("----Qivas.RefreshData---" + BoolText(first));
  ScoreLoader->Refresh(first);
  QivUnbiasedTime::TimeCaughtUp->Add(ScoreLoader.Get(), &QivasScoreLoader::LoadWhatIsDue);
  SocialMapManager->OnFbFriendsLoaded();
  SocialMapManager->OnCrossIdsLoaded();
}

void Qivas::SaveScoreNow() {
  if (ScoreSaver) ScoreSaver->UploadNow();
}

void Qivas::RecordChanged() {
  // Callers needn't know whether the backend is up: without an instance or a saver the call does
  // nothing.
  if (HasInstance() && Instance()->ScoreSaver) Instance()->ScoreSaver->SendNews();
}

bool Qivas::IsCognitoUserMigrated(const std::string& cognitoUserId) const {
  return ScoreManager->IsOldUserMigrated(cognitoUserId);
}
