#pragma once

#include "social/gameservices/ISocialLogin.h"

// What the game services of both kinds of phone do alike. Nothing in the game calls LoadAllFriends, LoadAllAchievements
// or ShowAchievementsUI yet.
class GameServicesSignIn : public ISocialLogin {
 public:
  bool IsConnected() const override;
  std::string PlayerId() const override { return Me().id; }
  std::string PlayerName() const override { return Me().name; }
  std::string PlayerAlias() const override { return {}; }
  void ShowLeaderBoardsUI() override;

  void LoadAllFriends(const Action<const List<std::string>&>& onLoaded);
  void LoadAllAchievements(const Action<const List<GameServices::Achievement>&>& onLoaded);
  void ShowAchievementsUI();

 protected:
  static GameServices::Player Me();
};

// Nothing in the game calls ShowLeaderBoardsUIWithID or ReportAchievementProgress yet.
class QivPlayGamesSignIn : public GameServicesSignIn, public std::enable_shared_from_this<QivPlayGamesSignIn> {
 public:
  // How often the player has signed out since the last sign-in; -1 after that.
  static constexpr const char* DISCONNECT_PP_KEY = "NoLogin";

  bool IsValidLogin() const override { return !PlayerId().empty() && !AuthToken().empty(); }
  bool IsSilentLogin() const override { return isSilentLogin; }
  std::string PlayerEmail() const override { return Me().email; }
  std::string AuthToken() const override { return Me().idToken; }

  void Initialize() override;
  void SignIn() override;
  void SignOut() override;
  void GetAvatar(const Action<Ref<Texture>>& loaded) override;
  void GetMyScore(const std::string& leaderboardId, const ScoreLoaded& loaded) override;
  void SubmitLeaderboardScore(const std::string& leaderBoardId, int64_t score, const Action<bool>& done) override;
  void ShowLeaderBoardsUIWithID(const std::string& leaderBoardId);
  // Unlocks it, whatever the progress, and tells only of success.
  void ReportAchievementProgress(const std::string& achievementId, double progress, const Action<bool>& done);

 private:
  bool CanAutoConnect();
  void ActivatePlayGames();
  void Authenticate(bool mayPrompt, const Action<GameServices::SignInStatus>& failed);
  void OnSignInSuccess();
  void SetDisconnectCount(int count);

  Ref<Texture> m_avatar;
  bool isPlayGamesActivated = false;
  bool isSilentLogin = false;
  int disconnectCount = 0;
  int signOuts = 0, taps = 0, askedTaps = 0;  // in this run
};

// Nothing in the game calls ShowLeaderBoardsUIWithID or ReportAchievementProgress yet.
class QivGameCenterSignIn : public GameServicesSignIn {
 public:
  bool IsValidLogin() const override { return !PlayerId().empty(); }
  bool IsSilentLogin() const override { return false; }
  std::string PlayerEmail() const override { return {}; }
  std::string AuthToken() const override { return {}; }

  void Initialize() override {}
  void SignIn() override;
  void SignOut() override;  // only tells: the phone knows no such thing
  void GetAvatar(const Action<Ref<Texture>>&) override {}
  // The first of the leaderboard.
  void GetMyScore(const std::string& leaderboardId, const ScoreLoaded& loaded) override;
  void SubmitLeaderboardScore(const std::string& leaderBoardId, int64_t score, const Action<bool>& done) override;
  void ShowLeaderBoardsUIWithID(const std::string&) { ShowLeaderBoardsUI(); }
  void ReportAchievementProgress(const std::string& achievementId, double progress, const Action<bool>& done);
};
