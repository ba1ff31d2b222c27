/*
 * Stores the level scores and user data of each player, and merges what is saved with what is
 * there. A score keeps its highest values; for user data, MergedUserData decides by member whether
 * the sent value wins or Furthest weighs it against the kept one. Both handlers first refuse a
 * body that names another user.
 */
#include "services/backend/BackendPaths.h"

namespace {

// Under "scores" each player has an object of levels, and under "userData" a record.

Json::Array ScoresOf(const SharedFile& file, const std::string& userId) {
  const Json levels = file.Get("scores", userId);
  Json::Array scores;
  if (levels.IsNull()) return scores;
  for (const auto& [level, score] : levels.Entries()) scores.push_back(score);
  return scores;
}

void MustBeOwner(const BackendCall& call) {
  const std::string named = TextOf(call.body, "UserId");
  // A body that names nobody counts as the asker's own.
  if (!named.empty() && named != call.userId) throw BackendRefusal("These are somebody else's scores.");
}

Json LoadScores(const BackendCall& call) {
  MustBeOwner(call);
  Json answer = Json::Members{{"Scores", ScoresOf(call.file, call.userId)}};
  if (FlagOf(call.body, "GetUserData")) answer["userData"] = call.file.Get("userData", call.userId);
  return answer;
}

// Of each flag, count and date in two values of one shape, the one that is further on.
Json Furthest(const Json& old, Json news) {
  if (news.IsObject() && old.IsObject()) {
    // A member that only the old value has arrives as null and is taken over. Kept {a:3, b:1} and
    // sent {a:2, c:5} give a 3, b 1 and c 5.
    for (const auto& [member, value] : old.Entries()) news[member] = Furthest(value, news[member]);
  } else if (news.IsArray() && old.IsArray()) {
    auto& items = news.Items();
    // A shorter list is filled up with nulls, so its missing items come from the old one.
    items.resize(std::max(items.size(), old.Items().size()));
    for (size_t i = 0; i < old.Items().size(); i++) items[i] = Furthest(old.Items()[i], items[i]);
  } else if (news.IsNull() || old == Json(true) || (old.IsWhole() && old.AsInt64() > news.AsInt64()) ||
             (old.IsText() && old.AsText() > news.AsText())) {
    // A flag once true stays true, and a larger whole number stays. Text is compared by
    // characters, so of two dates with the year first and padded numbers the later one stays.
    return old;
  }
  return news;
}

// The month of the season in a player's record. Earlier versions didn't tell the year, but it's that of the last day on
// which they played.
int64_t SeasonOf(const Json& userData) {
  const Json* season = userData.Find("TundrelPassData");
  if (!season || !season->IsObject()) return 0;
  const int64_t month = NumberOf(*season, "CurrentSeasonMonth"), year = NumberOf(*season, "CurrentSeasonYear");
  // One running number for year and month lets seasons be compared across years.
  if (year != 0) return 12 * year + month;
  const std::string day = TextOf(userData, "LastActivity");
  if (day.size() < 7) return month;
  const int lastYear = std::stoi(day.substr(0, 4)), lastMonth = std::stoi(day.substr(5, 2));
  // A season month after the last month played must lie in the year before. Month 12 with a last
  // day in January 2001 gives 12 * 2000 + 12 = 24012.
  return 12 * (lastYear - (month > lastMonth ? 1 : 0)) + month;
}

bool OnlyGrows(const std::string& member) {
  return member == "MaxLevel" || member == "IsLevelupTutorialComplete" || member == "VeteranGiftRecord" ||
         member == "CostumePackData" || member == "SubscriptionData";
}

void KeepPayments(const Json& old, Json& news) {
  if (!old.IsObject() || !news.IsObject()) return;
  for (const char* sum : {"TierValue", "IapRevenue", "IapRevenueWithoutSubscription"}) {
    const Json *before = old.Find(sum), *now = news.Find(sum);
    // A sum that is missing, no number or lower than before falls back to the kept one: 4.99 stays
    // when 0 is sent.
    if (before && before->IsNumber() && (!now || !now->IsNumber() || now->AsDouble() < before->AsDouble())) {
      news[sum] = *before;
    }
  }
}

// A device that knows less than another takes nothing away. Of the profile it sends only what the player has changed.
Json MergedUserData(Json kept, const Json& news) {
  // This must be settled before the loop, which writes the new season into the kept record.
  const bool isSameSeason = SeasonOf(kept) == SeasonOf(news);
  for (const auto& [member, value] : news.Entries()) {
    Json& old = kept[member];
    if (member == "PlayerData" && value.IsObject()) {
      // Parts that weren't sent stay as they are.
      for (const auto& [part, changed] : value.Entries()) old[part] = changed;
      continue;
    }
    // Within one season the pass can only advance; the pass of another season replaces it whole.
    const bool grows = OnlyGrows(member) || (member == "TundrelPassData" && isSameSeason);
    Json merged = grows ? Furthest(old, value) : value;
    if (member == "LocalAnalyticsData") KeepPayments(old, merged);
    old = std::move(merged);
  }
  return kept;
}

Json SaveScores(const BackendCall& call) {
  constexpr size_t levelsOfMap = 75'060, mostAtOnce = 1000;  // the game sends what is more in several requests
  MustBeOwner(call);
  const Json* sent = call.body.Find("Scores");
  if (!sent) throw BackendRefusal("There are no scores.");
  MustFitTheGame(sent->Items().size(), mostAtOnce);
  Json levels = call.file.Get("scores", call.userId);
  Json::Array saved;
  for (const Json& score : sent->Items()) {
    const int64_t level = NumberOf(score, "LevelId");
    // This refers into levels, so what is assigned to it below is what gets stored.
    Json& best = levels[std::to_string(level)];
    const auto higher = [&](const char* member) { return std::max(NumberOf(best, member), NumberOf(score, member)); };
    // Each value is raised on its own: kept 900 with status 2 and sent 1200 with status 1 give
    // 1200 with status 2.
    best = Json::Members{{"LevelId", level},
                         {"UserId", call.userId},
                         {"ScoreValue", higher("ScoreValue")},
                         {"FirstPinStatus", higher("FirstPinStatus")}};
    saved.push_back(best);
  }
  // The total is known only after merging. A refusal here still keeps nothing of the request.
  if (!levels.IsNull()) MustFitTheGame(levels.Entries().size(), levelsOfMap);
  call.file.Put("scores", call.userId, levels);

  Json answer = Json::Members{{"Scores", std::move(saved)}};
  if (const Json* news = call.body.Find("UserData")) {
    // The answer carries the merged record, so the device also learns what others have saved.
    answer["UserData"] = MergedUserData(call.file.Get("userData", call.userId), *news);
    call.file.Put("userData", call.userId, answer["UserData"]);
  }
  return answer;
}

const BackendPaths scorePaths = {{"ScoreAPI/get", LoadScores}, {"ScoreAPI/save", SaveScores}};

}  // namespace
