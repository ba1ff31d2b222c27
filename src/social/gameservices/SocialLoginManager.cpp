/*
 * Registers the Play Games sign-in at the start and carries questions, actions and events between
 * the sign-ins and the rest of the game. A sign-in reports back through its own Done method here,
 * which raises the event for the listeners. Score calls first turn the game's name for a
 * leaderboard into the service's id and leave a trace for crash reports, then go to the registered
 * sign-in.
 */
#include "social/gameservices/SocialLoginManager.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "devtools/CustomLog.h"
#include "engine/picture/Picture.h"
#include "engine/storage/Preferences.h"
#include "social/account/QivFireAuthManager.h"
#include "social/account/QivLoginReporter.h"
#include "social/gameservices/QivGameServicesIdWrapper.h"
#include "social/gameservices/SignIns.h"

namespace {

// The id of the leaderboard, with a trace for crash reports.
std::string NoteLeaderboard(const std::string& action, const std::string& name) {
  std::string id = QivGameServicesIdWrapper::Instance()->GetLeaderboardId(name);
  const std::string line = "Leaderboard Client " + action + " with ID " + id;
  QivFirebaseCrashlytics::SendLog(line);
  QivFirebaseCrashlytics::LastActivity(line);
  return id;
}

}  // namespace

void SocialLoginManager::Init() {
  QivSingleton::Init();
  // Made as a shared pointer because the sign-in calls shared_from_this for its callbacks, and
  // stored before Initialize so that it can already be found when it reports a login.
  signInServices.Set(PlayGames, std::make_shared<QivPlayGamesSignIn>())->Initialize();
}

void SocialLoginManager::SignInToPlayGames() {
  QivasTournamentManager::Instance()->AskBeforeLogin();
  Preferences::Delete(QivFireAuthManager::toldIssuePPKey);
  Ask(PlayGames, &ISocialLogin::SignIn);
}

void SocialLoginManager::OnPlayGamesSignInDone() {
  OnPlayGamesLogin->Raise();
  QivFirebaseCrashlytics::SendLog("PlayGames Connect");
}

void SocialLoginManager::OnPlayGamesSignOutDone() {
  OnPlayGamesLogout->Raise();
  QivFirebaseCrashlytics::SendLog("PlayGames DisConnect");
}

void SocialLoginManager::OnGameCenterSignInDone() {
  OnGameCenterLogin->Raise();
  QivLoginReporter::Instance()->ReportNativeLogin();
  QivFirebaseCrashlytics::SendLog("GameCenter Connect");
}

void SocialLoginManager::OnGameCenterSignOutDone() {
  OnGameCenterLogout->Raise();
  QivFirebaseCrashlytics::SendLog("GameCenter DisConnect");
}

void SocialLoginManager::OnAppleSignInDone() {
  CustomLog::Log("apple login called");
  OnAppleLogin->Raise();
}

Shared<ISocialLogin> SocialLoginManager::Connected() const {
  // Play Games wins if both are connected.
  if (IsPlayGamesLoggedIn()) return signInServices[PlayGames];
  return IsGameCenterLoggedIn() ? signInServices[GameCenter] : nullptr;
}

std::string SocialLoginManager::GetNativeUserName() const { return Connected() ? Connected()->PlayerName() : ""; }

void SocialLoginManager::LoadNativeUserPhoto(const Action<Ref<Texture>>& downloaded) {
  // With nobody connected the answer is an immediate nullptr; otherwise it is left to GetAvatar,
  // which may give no answer at all.
  Connected() ? Connected()->GetAvatar(downloaded) : downloaded(nullptr);
}

void SocialLoginManager::ShowLeaderBoardsUI() {
  QivFirebaseCrashlytics::LastActivity("Leaderboard Client Show Leaderboard UI");
  QivFirebaseCrashlytics::SendLog("ShowLeaderBoardsUIWithID");
  if (Registered()) Registered()->ShowLeaderBoardsUI();
}

void SocialLoginManager::GetCurrentPlayerScore(const std::string& leaderboardId,
                                               const ISocialLogin::ScoreLoaded& loaded) {
  const std::string id = NoteLeaderboard("Get Current Player Score", leaderboardId);
  // It is enough that a sign-in is registered; whether the player is connected isn't checked here.
  // With none registered, loaded is never called.
  if (Registered()) Registered()->GetMyScore(id, loaded);
}

void SocialLoginManager::SubmitScore(const std::string& leaderBoardId, int64_t score) {
  const std::string id = NoteLeaderboard("Submit Current Score", leaderBoardId);
  // The trace above is left even when no sign-in is registered to take the score.
  if (!Registered()) return;
  Registered()->SubmitLeaderboardScore(
      id, score, [id](bool success) { Log::Message(">>>SubmitScore ID:" + id + " success:" + BoolText(success)); });
}
