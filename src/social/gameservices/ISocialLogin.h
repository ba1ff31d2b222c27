#pragma once

#include "services/accounts/GameServices.h"

class Texture;

// One way to sign in to a phone's game services. Texts are empty while nobody is signed in.
class ISocialLogin {
 public:
  using ScoreLoaded = Action<const std::optional<GameServices::Score>&>;

  virtual ~ISocialLogin() = default;
  virtual bool IsConnected() const = 0;
  // With all that a login at the backend needs.
  virtual bool IsValidLogin() const = 0;
  virtual bool IsSilentLogin() const = 0;
  virtual std::string PlayerId() const = 0;
  virtual std::string PlayerName() const = 0;
  virtual std::string PlayerAlias() const = 0;
  virtual std::string PlayerEmail() const = 0;
  virtual std::string AuthToken() const = 0;

  virtual void Initialize() = 0;
  virtual void SignIn() = 0;
  virtual void SignOut() = 0;
  // No answer comes where there is no picture.
  virtual void GetAvatar(const Action<Ref<Texture>>& loaded) = 0;
  virtual void ShowLeaderBoardsUI() = 0;
  virtual void GetMyScore(const std::string& leaderboardId, const ScoreLoaded& loaded) = 0;
  virtual void SubmitLeaderboardScore(const std::string& leaderBoardId, int64_t score, const Action<bool>& done) = 0;
};
