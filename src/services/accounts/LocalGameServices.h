/*
 * Declares the game service that works without a real one. Requests go through StandIn to be
 * recorded and answered, and the player lasts in two forms: the remembered person and the
 * signed-in player made from them. Authenticate has to succeed before scores, friends or
 * achievements are to be had.
 */
#pragma once

#include "services/StandIn.h"
#include "services/accounts/GameServices.h"
#include "services/accounts/People.h"

// Leaderboards and achievements lie in the shared file; in a window they show over the game.
class LocalGameServices : public GameServices, public StandIn {
 public:
  LocalGameServices();

  void Activate(const Wishes& wishes) override;
  void Authenticate(bool mayPrompt, std::function<void(SignInStatus)> done) override;
  void SignOut() override;
  std::optional<Player> LocalPlayer() override { return signedIn; }
  void LoadFriends(std::function<void(bool, const List<Player>&)> loaded) override;
  void ShowLeaderboard(const std::string& id) override;
  void ReportScore(const std::string& leaderboardId, int64_t score, std::function<void(bool)> done) override;
  void LoadScores(const std::string& leaderboardId, std::function<void(const List<Score>&)> loaded) override;
  void ShowAchievements() override;
  void ReportProgress(const std::string& achievementId, double percent, std::function<void(bool)> done) override;
  void LoadAchievements(std::function<void(const List<Achievement>&)> loaded) override;

  int person = 0;  // who answers the prompt where there is no window; People::nobody cancels

 private:
  struct Kept {
    int person = People::nobody;
    static void Describe(Members<Kept>& members) { members("person", &Kept::person); }
  };
  SignInStatus SignIn(int who);
  bool IsOnline() const;
  List<Achievement> Achievements() const;

  // Filled at construction, which alone signs nobody in; LocalPlayer stays empty until
  // Authenticate succeeds.
  Kept kept;
  // SignIn sets it together with kept, and SignOut clears both.
  std::optional<Player> signedIn;
};
