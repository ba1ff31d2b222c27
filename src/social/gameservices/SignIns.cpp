/*
 * Signs the player in and out through the GameServices service, once for Play Games and once for
 * Game Center, and passes scores, friends and achievements through. For Play Games each sign-in
 * goes through Authenticate, which drops answers that a sign-out has overtaken, and ends in
 * OnSignInSuccess, which resets the count of sign-outs, fetches the picture and tells
 * SocialLoginManager. Initialize has to run first, since it loads the stored count that SignOut
 * adds to. The player's identity is asked from the service each time; only the picture is kept.
 */
#include "social/gameservices/SignIns.h"

#include "analytics/LocalAnalytics.h"
#include "core/QivLibSetting.h"
#include "core/net/DownloadImage.h"
#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "engine/picture/Picture.h"
#include "services/Services.h"
#include "social/account/QivFireAuthManager.h"
#include "social/friends/QivasLBCanvas.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"

using SignInStatus = GameServices::SignInStatus;

namespace {

Shared<GameServices> Games() { return Service<GameServices>::Get(); }

// New players on Android are left alone, unless they have signed in by themselves.
int MaxDisconnectCount() {
  // The stored count must be lower than this. With 0 only the -1 that a successful sign-in leaves
  // gets through; with 2 the counts 0 and 1 do as well.
  return Platform::IsAndroid() && LocalAnalytics::Instance()->GetTotalDaysPlayed() < 5 ? 0 : 2;
}

// At the start of the game only the last login tells of that.
bool HasOtherLogin() {
  if (QivFireAuthManager::IsLastLoginEmail() || QivFireAuthManager::IsLastLoginFacebook()) return true;
  return (FacebookManager::HasInstance() && FacebookManager::Instance()->IsValidLogin()) ||
         (QivFireAuthManager::HasInstance() && QivFireAuthManager::Instance()->IsFbLoggedIn());
}

}  // namespace

GameServices::Player GameServicesSignIn::Me() { return Games()->LocalPlayer().value_or(GameServices::Player()); }
bool GameServicesSignIn::IsConnected() const { return Games()->LocalPlayer().has_value(); }
void GameServicesSignIn::ShowLeaderBoardsUI() { Games()->ShowLeaderboard(""); }
void GameServicesSignIn::ShowAchievementsUI() { Games()->ShowAchievements(); }

void GameServicesSignIn::LoadAllFriends(const Action<const List<std::string>&>& onLoaded) {
  Games()->LoadFriends([onLoaded](bool success, const List<GameServices::Player>& friends) {
    Log::Message("Friends loaded OK: " + BoolText(success));
    List<std::string> ids;
    for (const GameServices::Player& one : friends) {
      Log::Message(one.name + " is a friend id:" + one.id);
      ids.push_back(one.id);
    }
    // The ids go out whether or not the load succeeded; only the log tells the difference.
    onLoaded(ids);
  });
}

void GameServicesSignIn::LoadAllAchievements(const Action<const List<GameServices::Achievement>&>& onLoaded) {
  Games()->LoadAchievements(onLoaded);
}

// --- Play Games

bool QivPlayGamesSignIn::CanAutoConnect() {
  // Read before the checks, so that SignOut counts on from the stored value even where auto
  // connect is refused.
  disconnectCount = Preferences::GetInt(DISCONNECT_PP_KEY);
  return !QivLibSetting::IsAmazon() && disconnectCount < MaxDisconnectCount();
}

void QivPlayGamesSignIn::Initialize() {
  if (!CanAutoConnect()) {
    return QivLog::Warn(" Cannot auto connect, player have declined " + std::to_string(disconnectCount) + " times");
  }
  if (HasOtherLogin()) return;
  Authenticate(false, [](SignInStatus) { Log::Message("Silent SignIn Failed as user has not done sign up ever"); });
}

void QivPlayGamesSignIn::SignIn() {
  // Tries without a window first, and only a failure leads to the prompt. The number of the tap is
  // fixed when the player taps, not when the answer comes.
  Authenticate(false, [self = shared_from_this(), tap = ++taps](SignInStatus) {
    // With three quick taps the first failure sets askedTaps to 3 and opens the window, and the
    // failures of taps 2 and 3 stop here. Tap 4 may ask again.
    if (tap <= self->askedTaps || self->IsConnected()) return;
    self->askedTaps = self->taps;  // one window for all taps so far
    self->Authenticate(true, [](SignInStatus status) {
      const bool isHarmless = status == SignInStatus::NetworkError || status == SignInStatus::Canceled;
      (isHarmless ? QivLog::Warn : QivLog::Error)("Authenticate Failed " + EnumName(status));
    });
  });
}

void QivPlayGamesSignIn::ActivatePlayGames() {
  Games()->Activate({.savedGames = true, .email = true, .serverAuthCode = true, .idToken = true, .debugLog = true});
  isPlayGamesActivated = true;
}

void QivPlayGamesSignIn::Authenticate(bool mayPrompt, const Action<SignInStatus>& failed) {
  if (!isPlayGamesActivated) ActivatePlayGames();
  // signOuts is copied when the question is asked. If it was 0 and the player signs out before the
  // answer, it is 1 by then, and the answer is out of date; failed isn't called in that case.
  const auto answered = [self = shared_from_this(), mayPrompt, failed, before = signOuts](SignInStatus status) {
    if (self->signOuts != before) {  // the player has left meanwhile, and may be back already
      // A late success would leave the service signed in after the player has signed out, so it is
      // signed out again. A count of -1 means that a newer sign-in has succeeded since, and that
      // one must stay.
      if (status == SignInStatus::Success && self->disconnectCount > 0) Games()->SignOut();
      return;
    }
    if (status != SignInStatus::Success) return failed(status);
    // Set before OnSignInSuccess, whose listeners may ask for it. A tap that succeeds without a
    // window counts as silent too.
    self->isSilentLogin = !mayPrompt;
    self->OnSignInSuccess();
  };
  Games()->Authenticate(mayPrompt, answered);
}

void QivPlayGamesSignIn::OnSignInSuccess() {
  const auto keep = [self = shared_from_this()](Ref<Texture> picture) {
    self->m_avatar = picture;
    if (!picture) return Log::Message("Failed to download avatar image");
    // The board has asked at the login, when there was no picture yet.
    if (QivasLBCanvas::HasInstance()) QivasLBCanvas::Instance()->DownloadMyImage();
  };
  m_avatar = nullptr;  // it may be another player's
  DownloadImage::Instance()->Download(Me().imageUrl, keep, true);
  SetDisconnectCount(-1);
  Log::Message("Play Games connected: " + BoolText(IsConnected()) + ", player " + PlayerId());
  SocialLoginManager::Instance()->OnPlayGamesSignInDone();
}

void QivPlayGamesSignIn::SignOut() {
  signOuts++;
  Games()->SignOut();
  // From -1 or 0 this gives 1, and from 1 it gives 2, the count at which Initialize no longer
  // signs in by itself.
  SetDisconnectCount(std::max(disconnectCount + 1, 1));
  SocialLoginManager::Instance()->OnPlayGamesSignOutDone();
}

void QivPlayGamesSignIn::SetDisconnectCount(int count) {
  disconnectCount = count;
  Preferences::SetInt(DISCONNECT_PP_KEY, count);
}

void QivPlayGamesSignIn::GetAvatar(const Action<Ref<Texture>>& loaded) {
  if (m_avatar) loaded(m_avatar);
}

void QivPlayGamesSignIn::GetMyScore(const std::string& leaderboardId, const ScoreLoaded& loaded) {
  Games()->LoadScores(leaderboardId, [loaded](const List<GameServices::Score>& scores) {
    // Looks for the player among the scores that were loaded; a player who isn't among them gets
    // nullopt. The id is read when the scores arrive, not when they are asked for.
    const auto mine = std::ranges::find(scores, Me().id, &GameServices::Score::userId);
    loaded(mine == scores.end() ? std::nullopt : std::optional(*mine));
  });
}

void QivPlayGamesSignIn::SubmitLeaderboardScore(const std::string& leaderBoardId, int64_t score,
                                                const Action<bool>& done) {
  Games()->ReportScore(leaderBoardId, score, done);
}

void QivPlayGamesSignIn::ShowLeaderBoardsUIWithID(const std::string& leaderBoardId) {
  Games()->ShowLeaderboard(leaderBoardId);
}

void QivPlayGamesSignIn::ReportAchievementProgress(const std::string& achievementId, double, const Action<bool>& done) {
  Games()->ReportProgress(achievementId, 100, [done](bool success) {
    if (success) done(true);
  });
}

// --- Game Center

void QivGameCenterSignIn::SignIn() {
  // A player who is already connected causes no second login event.
  if (IsConnected()) return;
  Games()->Authenticate(true, [](SignInStatus status) {
    if (status != SignInStatus::Success) return Log::Message("Authentication failed");
    Log::Message("Authentication successful");
    SocialLoginManager::Instance()->OnGameCenterSignInDone();
  });
}

void QivGameCenterSignIn::SignOut() { SocialLoginManager::Instance()->OnGameCenterSignOutDone(); }

void QivGameCenterSignIn::GetMyScore(const std::string& leaderboardId, const ScoreLoaded& loaded) {
  Games()->LoadScores(leaderboardId, [loaded](const List<GameServices::Score>& scores) {
    if (scores.empty()) {
      Log::Message("No scores loaded");
      return loaded(std::nullopt);
    }
    Log::Message(Format("Got {0} scores", scores.Count()));
    std::string listing = "Leaderboard:\n";
    for (const auto& [userId, value, date] : scores) listing += Format("\t{0} {1} {2}\n", userId, value, date.ToText());
    Log::Message(listing);
    loaded(scores.front());
  });
}

void QivGameCenterSignIn::SubmitLeaderboardScore(const std::string& leaderBoardId, int64_t score,
                                                 const Action<bool>& done) {
  // Without a connection the score is dropped and done isn't called.
  if (IsConnected()) Games()->ReportScore(leaderBoardId, score, done);
}

void QivGameCenterSignIn::ReportAchievementProgress(const std::string& achievementId, double progress,
                                                    const Action<bool>& done) {
  Games()->ReportProgress(achievementId, progress, done);
}
