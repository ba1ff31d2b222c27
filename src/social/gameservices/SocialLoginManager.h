/*
 * Gives the rest of the game one place to ask about its sign-ins and to act on them, whatever
 * their kind. The short methods hand a pointer to an ISocialLogin method to Ask, which looks up
 * the sign-in by its LoginType and calls it. The sign-ins report back through the Done methods,
 * and these raise the static events. Leaderboard calls go through Registered, the player's name
 * and photo through Connected.
 */
#pragma once

#include "core/QivSingleton.h"
#include "social/gameservices/ISocialLogin.h"

// The sign-ins to game services, and their leaderboards. Only Play Games is registered; of a kind that isn't, every
// question has no or an empty text for its answer, and every action does nothing. Nothing in the game calls
// SignInToGameCenter, SignOutFromGameCenter, OnAppleSignInDone or OnAppleSignOutDone yet.
class SocialLoginManager : public QivSingleton<SocialLoginManager> {
 public:
  enum class LoginType { PlayGames = 0, GameCenter = 1, Apple = 2 };
  using enum LoginType;

  // Static, so a listener needs no instance of the manager to add or remove itself.
  static inline Static<Event<>> OnPlayGamesLogin, OnPlayGamesLogout;
  static inline Static<Event<>> OnGameCenterLogin, OnGameCenterLogout;
  static inline Static<Event<>> OnAppleLogin, OnAppleLogout;

  // Has no entry for a kind that isn't registered; the Enabled questions below test just that.
  Dictionary<LoginType, Shared<ISocialLogin>> signInServices;

  // Empty unless the manager is there and the player signed in.
  static std::string SignedInPlayGamesId() { return HasInstance() ? Instance()->PlayGamesPlayerId() : ""; }

  void Init() override;

  bool IsPlayGamesLoginEnabled() const { return signInServices.Contains(PlayGames); }
  bool IsPlayGamesLoggedIn() const { return Ask(PlayGames, &ISocialLogin::IsConnected); }
  // Stricter than IsPlayGamesLoggedIn: a connected player without an id or a token doesn't pass.
  bool IsValidPlayGamesLogin() const { return Ask(PlayGames, &ISocialLogin::IsValidLogin); }
  bool IsSilentPlayGamesLogin() const { return Ask(PlayGames, &ISocialLogin::IsSilentLogin); }
  std::string PlayGamesPlayerId() const { return Ask(PlayGames, &ISocialLogin::PlayerId); }
  std::string PlayGamesAuthToken() const { return Ask(PlayGames, &ISocialLogin::AuthToken); }
  std::string PlayGamesEmailID() const { return Ask(PlayGames, &ISocialLogin::PlayerEmail); }
  std::string PlayGamesPlayerName() const { return Ask(PlayGames, &ISocialLogin::PlayerName); }
  void SignInToPlayGames();
  void SignOutFromPlayGames() { Ask(PlayGames, &ISocialLogin::SignOut); }
  void GetPlayGamesAvatarPhoto(const Action<Ref<Texture>>& loaded) { signInServices[PlayGames]->GetAvatar(loaded); }

  bool IsGameCenterLoginEnabled() const { return signInServices.Contains(GameCenter); }
  bool IsGameCenterLoggedIn() const { return Ask(GameCenter, &ISocialLogin::IsConnected); }
  std::string GameCenterPlayerId() const { return Ask(GameCenter, &ISocialLogin::PlayerId); }
  std::string GameCenterPlayerName() const { return Ask(GameCenter, &ISocialLogin::PlayerName); }
  std::string GameCenterPlayerAlias() const { return Ask(GameCenter, &ISocialLogin::PlayerAlias); }
  void SignInToGameCenter() { Ask(GameCenter, &ISocialLogin::SignIn); }
  void SignOutFromGameCenter() { Ask(GameCenter, &ISocialLogin::SignOut); }

  bool IsAppleAuthSupported() const { return false; }
  bool IsAppleLoginEnabled() const { return signInServices.Contains(Apple); }
  bool IsAppleLoggedIn() const { return Ask(Apple, &ISocialLogin::IsConnected); }
  std::string AppleAuthToken() const { return Ask(Apple, &ISocialLogin::AuthToken); }
  std::string AppleAccessToken() const { return AppleAuthToken(); }
  void SignInToApple() { Ask(Apple, &ISocialLogin::SignIn); }
  void SignOutFromApple() { Ask(Apple, &ISocialLogin::SignOut); }

  // For the sign-ins.
  void OnPlayGamesSignInDone();
  void OnPlayGamesSignOutDone();
  void OnGameCenterSignInDone();
  void OnGameCenterSignOutDone();
  void OnAppleSignInDone();
  void OnAppleSignOutDone() { OnAppleLogout->Raise(); }

  // Of the phone's own services. Leaderboards go by the game's names for them.
  std::string GetNativeUserName() const;
  void LoadNativeUserPhoto(const Action<Ref<Texture>>& downloaded);
  void ShowLeaderBoardsUI();
  void ShowAchievementsUI() {}
  void GetCurrentPlayerScore(const std::string& leaderboardId, const ISocialLogin::ScoreLoaded& loaded);
  void SubmitScore(const std::string& leaderBoardId, int64_t score);

 private:
  // Serves questions and actions alike. With no sign-in for the type the result is the empty value
  // of the method's return type: false for IsConnected, an empty string for PlayerId, nothing for
  // SignIn. So a false from IsPlayGamesLoggedIn can mean not registered as well as not signed in.
  template <class Question>
  std::invoke_result_t<Question, ISocialLogin&> Ask(LoginType type, Question question) const {
    // The local shared pointer keeps the sign-in alive until the call is over, even if its entry
    // is replaced meanwhile.
    if (const auto signIn = signInServices.Get(type)) return std::invoke(question, *signIn);
    return std::invoke_result_t<Question, ISocialLogin&>();
  }
  // Prefers Play Games and, unlike Connected, doesn't ask whether the player is signed in. Null
  // when neither is registered, so callers test it first.
  Shared<ISocialLogin> Registered() const { return signInServices.Get(PlayGames, signInServices.Get(GameCenter)); }
  Shared<ISocialLogin> Connected() const;
};
