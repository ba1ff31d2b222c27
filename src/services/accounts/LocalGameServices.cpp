/*
 * Plays the game service with the people of People and the shared file. Authenticate settles who
 * plays, by memory or by prompt, and SignIn turns that person into the signed-in player. Scores
 * and achievements are filed under that player's id, so the methods that load or report them first
 * ask IsOnline. Requests are recorded at once, while the answers to those with a callback come
 * later through Begin and go by the state at that time.
 */
#include "services/accounts/LocalGameServices.h"

#include "engine/app/App.h"
#include "engine/net/Reachability.h"
#include "engine/ui/Cover.h"
#include "services/accounts/Authentication.h"
#include "services/shared/SharedFile.h"

STAND_IN(GameServices, LocalGameServices);

namespace {

// The prefix makes the id differ from the person's own: 1001 becomes g1001.
GameServices::Player AsPlayer(const Person& person) {
  return {"g" + person.id, person.Name(), person.email, Person::PictureSite() + person.id + "/picture", ""};
}

// The rows of one leaderboard, or of all, the best first.
Json::Members LeaderboardRows(const std::string& id) {
  // Keys are the leaderboard, a slash and the player, so the slash keeps a board "a" from taking
  // in the rows of "ab".
  Json::Members rows = SharedFile().All("leaderboard", id.empty() ? "" : id + "/");
  // Equal scores stay in the order in which the file gave them.
  std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return NumberOf(row.second, "score"); });
  return rows;
}

void ShowLines(const std::string& title, const std::string& lines) {
  if (App::HasWindow()) Cover::Show({title, lines.empty() ? "Nothing yet" : lines, {"Close"}}, {});
}

}  // namespace

LocalGameServices::LocalGameServices() : StandIn("GameServices") { Recall(kept); }

void LocalGameServices::Activate(const Wishes& wishes) {
  Record("Activate", wishes.savedGames, wishes.email, wishes.serverAuthCode, wishes.idToken, wishes.debugLog);
}

void LocalGameServices::Authenticate(bool mayPrompt, std::function<void(SignInStatus)> done) {
  Record("Authenticate", mayPrompt);
  // Both ways to an answer end here; they differ only in the status given when there is nobody.
  const auto answer = [=, this](int who, SignInStatus withoutAnybody) {
    Begin("Authenticate", 0.2, [=, this] { done(who == People::nobody ? withoutAnybody : SignIn(who)); });
  };
  // A remembered person is signed in without a prompt, even where one is allowed. With nobody
  // remembered and no prompt allowed, the answer is PromptNeeded.
  if (!mayPrompt || kept.person != People::nobody) return answer(kept.person, SignInStatus::PromptNeeded);
  People::Choose("Sign in to play", person, [answer](int chosen) { answer(chosen, SignInStatus::Canceled); });
}

GameServices::SignInStatus LocalGameServices::SignIn(int who) {
  // Without a network this ends before anything changes, so the remembered person can still be
  // signed in later.
  if (Reachability::Get() == NetworkKind::None) return SignInStatus::NetworkError;
  Remember(kept = {who});
  signedIn = AsPlayer(People::all.at(who));
  signedIn->idToken = People::MakeToken(Authentication::GOOGLE, who);
  return SignInStatus::Success;
}

void LocalGameServices::SignOut() {
  Record("SignOut");
  // The remembered person goes too, or the next Authenticate would sign them in again without
  // asking.
  signedIn.reset();
  Remember(kept = {});
}

// True only with a player, so whoever has checked it may read signedIn.
bool LocalGameServices::IsOnline() const { return signedIn && Reachability::Get() != NetworkKind::None; }

void LocalGameServices::LoadFriends(std::function<void(bool, const List<Player>&)> loaded) {
  Record("LoadFriends");
  Begin("LoadFriends", 0.2, [=, this] {
    List<Player> friends;
    for (const Person& other : People::all) {
      // IsOnline comes first because signedIn may be empty by now; the list is then empty as well.
      if (IsOnline() && AsPlayer(other).id != signedIn->id) friends.push_back(AsPlayer(other));
    }
    loaded(IsOnline(), friends);
  });
}

void LocalGameServices::ShowLeaderboard(const std::string& id) {
  Record("ShowLeaderboard", id);
  std::string lines;
  for (const auto& [key, row] : LeaderboardRows(id)) {
    lines += TextOf(row, "name") + ": " + std::to_string(NumberOf(row, "score")) + "\n";
  }
  ShowLines("Leaderboard", lines);
}

void LocalGameServices::ReportScore(const std::string& leaderboardId, int64_t score, std::function<void(bool)> done) {
  Record("ReportScore", leaderboardId, score);
  Begin("ReportScore", 0.2, [=, this] {
    if (!IsOnline() || leaderboardId.empty()) return done(false);
    const std::string key = leaderboardId + "/" + signedIn->id;
    // Only a higher score replaces the row: after 50, a report of 40 writes nothing and still ends
    // with true. The file lives until the end of this if, so it is closed before done runs.
    if (SharedFile file; score > NumberOf(file.Get("leaderboard", key), "score")) {
      file.Put("leaderboard", key,
               Json::Members{{"player", signedIn->id},
                             {"name", signedIn->name},
                             {"score", score},
                             {"ticks", DateTime::UtcNow().Ticks()}});
      file.Commit();
    }
    done(true);
  });
}

void LocalGameServices::LoadScores(const std::string& leaderboardId, std::function<void(const List<Score>&)> loaded) {
  Record("LoadScores", leaderboardId);
  Begin("LoadScores", 0.2, [=, this] {
    if (!IsOnline() || leaderboardId.empty()) return loaded({});
    List<Score> scores;
    for (const auto& [key, row] : LeaderboardRows(leaderboardId)) {
      scores.push_back(
          {TextOf(row, "player"), NumberOf(row, "score"), DateTime(NumberOf(row, "ticks"), DateKind::Utc)});
    }
    loaded(scores);
  });
}

List<GameServices::Achievement> LocalGameServices::Achievements() const {
  List<Achievement> all;
  if (!IsOnline()) return all;
  for (const auto& [key, percent] : SharedFile().All("achievement", signedIn->id + "/")) {
    // Cuts off the player and the slash: "g1001/first" loses six characters and leaves "first".
    all.push_back({key.substr(signedIn->id.size() + 1), percent.AsDouble()});
  }
  return all;
}

void LocalGameServices::ShowAchievements() {
  Record("ShowAchievements");
  std::string lines;
  // Rounded to whole percents, so 33.6 shows as 34 %.
  for (const auto& [id, percent] : Achievements()) lines += id + ": " + std::to_string(std::lround(percent)) + " %\n";
  ShowLines("Achievements", lines);
}

void LocalGameServices::ReportProgress(const std::string& achievementId, double percent,
                                       std::function<void(bool)> done) {
  Record("ReportProgress", achievementId, percent);
  Begin("ReportProgress", 0.2, [=, this] {
    if (IsOnline()) {
      SharedFile file;
      // The new value replaces the old one even when it is lower, unlike a score.
      file.Put("achievement", signedIn->id + "/" + achievementId, percent);
      file.Commit();
    }
    done(IsOnline());
  });
}

void LocalGameServices::LoadAchievements(std::function<void(const List<Achievement>&)> loaded) {
  Record("LoadAchievements");
  Begin("LoadAchievements", 0.2, [=, this] { loaded(Achievements()); });
}
