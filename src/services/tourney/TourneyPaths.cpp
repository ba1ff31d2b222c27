#include <algorithm>
#include <charconv>
#include <random>

#include "services/backend/BackendPaths.h"

// The star tournament: one a week from Monday to Monday, with one league for all real players. Rivals fill the boards;
// they are worked out from the week and the time, so that nothing about them is stored.

namespace {

constexpr int leagueSize = 50;
constexpr int worldRivals = 100;
constexpr int64_t ticksOfWeek = 7 * TimeSpan::ticksPerDay;  // the first day of all was a Monday
constexpr std::string_view weekPrefix = "week-";

int64_t WeekOf(DateTime time) { return time.Ticks() / ticksOfWeek; }
std::string IdOfWeek(int64_t week) { return std::string(weekPrefix) + std::to_string(week); }

// The one that the request names, else the one that runs; -1 for a name that never was.
int64_t AskedWeek(const BackendCall& call) {
  const std::string id = TextOf(call.body, "TourneyId");
  if (id.empty()) return WeekOf(call.now);
  int64_t week = -1;
  if (id.starts_with(weekPrefix)) std::from_chars(id.data() + weekPrefix.size(), id.data() + id.size(), week);
  return week >= 0 && week <= WeekOf(call.now) ? week : -1;
}

Json InfoOfWeek(int64_t week) {
  return Json::Members{{"TourneyId", IdOfWeek(week)},
                       {"StartDate", DateTime(week * ticksOfWeek, DateKind::Utc).ToIsoText()},
                       {"EndDate", DateTime((week + 1) * ticksOfWeek, DateKind::Utc).ToIsoText()}};
}

// Few rivals come near the `most` stars of a week, and each has a pace of their own.
Json TourneyRival(int64_t week, int number, double most, DateTime now) {
  constexpr const char* firsts[] = {"Sun", "Red", "Sky", "Pip", "Zig", "Mint", "Moon", "Plum", "Star", "Jade", "Fizz"};
  constexpr const char* seconds[] = {"Fox", "Owl", "Bee", "Cat", "Pop", "Bear", "Wren", "Frog", "Dove", "Leaf"};
  constexpr const char* countries[] = {"us", "de", "fr", "br", "jp", "in", "gb",
                                       "es", "it", "kr", "mx", "se", "tr", "ca"};
  std::mt19937 chance(static_cast<uint32_t>(week * 1000 + number));
  const auto share = [&] { return static_cast<double>(chance() % 1000) / 1000; };
  const double strength = share(), pace = 0.6 + 0.6 * share();
  const double passed = std::min(1.0, static_cast<double>(now.Ticks() - week * ticksOfWeek) / ticksOfWeek);
  const int64_t name = week * 7 + number;
  const Json::Members profile{
      {"Name", std::string(firsts[name % std::ssize(firsts)]) + seconds[name % std::ssize(seconds)]},
      {"AvtaarId", static_cast<int>(chance() % 8)},
      {"Country", countries[chance() % std::size(countries)]}};
  return Json::Members{{"Score", 1 + static_cast<int>(most * strength * strength * std::pow(passed, pace))},
                       {"PlayerId", "rival-" + std::to_string(number)},
                       {"PlayerData", profile}};
}

// Equal scores share a rank, as each player sees himself ahead of them.
Json TourneyBoard(Json::Array rows, int64_t week, const std::string& player) {
  std::ranges::stable_sort(rows, std::greater(), [](const Json& row) { return NumberOf(row, "Score"); });
  const auto mine = std::ranges::find(rows, player, [](const Json& row) { return TextOf(row, "PlayerId"); });
  const auto place = mine == rows.end() ? 0 : mine - rows.begin() + 1;
  const auto isAhead = [&](const Json& row) { return NumberOf(row, "Score") > NumberOf(*mine, "Score"); };
  const int rank = place == 0 ? 0 : static_cast<int>(std::ranges::count_if(rows, isAhead)) + 1;
  rows.resize(std::min<size_t>(rows.size(), std::max<size_t>(leagueSize, place)));
  return Json::Members{{"TourneyId", IdOfWeek(week)}, {"PlayerId", player}, {"Rank", rank}, {"Table", rows}};
}

// Who has posted nothing is in no league.
Json GetTourneyBoards(const BackendCall& call) {
  const int64_t week = AskedWeek(call);
  Json answer;
  answer["IsEnded"] = week != WeekOf(call.now);
  if (week < 0) return answer;

  Json::Array rows;
  for (auto& [key, saved] : call.file.All("tourney score", IdOfWeek(week) + "/")) {
    rows.push_back(
        Json::Members{{"Score", saved["Score"]}, {"PlayerId", saved["PlayerId"]}, {"PlayerData", saved["PlayerData"]}});
  }
  for (int number = 0; std::ssize(rows) < leagueSize; number++)
    rows.push_back(TourneyRival(week, number, 90, call.now));
  if (!call.file.Get("tourney score", IdOfWeek(week) + "/" + call.userId).IsNull()) {
    answer["LeagueLb"] = TourneyBoard(rows, week, call.userId);
    answer["LeagueLb"]["LeagueId"] = 1;
  }
  for (int i = 0; i < worldRivals; i++) rows.push_back(TourneyRival(week, leagueSize + i, 400, call.now));
  answer["GlobalLb"] = TourneyBoard(rows, week, call.userId);
  answer["TourneyInfo"] = InfoOfWeek(week);
  answer["TourneyInfo"]["Participants"] = static_cast<int>(rows.size());
  return answer;
}

// Each level counts with the most that was posted for it.
Json SaveTourneyScore(const BackendCall& call) {
  const int64_t week = AskedWeek(call);
  if (week != WeekOf(call.now)) throw BackendRefusal("This tournament is over.", 3);
  const std::string key = IdOfWeek(week) + "/" + call.userId;
  Json saved = call.file.Get("tourney score", key);
  Json stars = saved.IsNull() ? Json::EmptyObject() : saved["CustomScore"]["Stars"];
  if (const Json* posted = call.body.Find("CustomScore"); posted && posted->Find("Stars")) {
    const Json::Members& news = posted->Find("Stars")->Entries();
    MustFitTheGame(news.size());
    for (const auto& [level, count] : news) {
      if (level.size() > 5) throw BackendRefusal("There is no such level");
      stars[level] = std::max(NumberOf(stars, level), std::min<int64_t>(count.AsInt64(), 1000));
    }
    MustFitTheGame(stars.Entries().size());
  }
  int64_t total = 0;
  for (const auto& [level, count] : stars.Entries()) total += count.AsInt64();

  saved["Score"] = total;
  saved["PlayerId"] = call.userId;
  if (call.body.Find("PlayerData")) saved["PlayerData"] = ProfileIn(call.body);
  saved["TourneyId"] = IdOfWeek(week);
  saved["LeagueId"] = 1;
  saved["Skill"] = NumberOf(call.body, "Skill");
  saved["CustomScore"]["Stars"] = stars;
  call.file.Put("tourney score", key, saved);
  return Json::Members{{"TourneyInfo", InfoOfWeek(week)}, {"Score", saved}};
}

const BackendPaths tourneyPaths = {{"StarTourneyAPI/getLeaderboard", GetTourneyBoards},
                                   {"StarTourneyAPI/saveScore", SaveTourneyScore}};

}  // namespace
