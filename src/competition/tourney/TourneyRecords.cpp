/*
 * Gives the tournament's records their member names, and holds the rules for stars and prizes.
 * Stars are kept per level, and a lower result never replaces a better one. UnsentScore gathers
 * them through Add, offers them merged through All, and drops them in Confirm once the held score
 * is at least as good. Prizes come from two tables that are filled on first use and searched by
 * rank.
 */
#include "competition/tourney/TourneyRecords.h"

#include "backend/Qivas.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/time/QivUnbiasedTime.h"

namespace tourneyapi {

void TourneyInfo::Describe(Members<TourneyInfo>& members) {
  members("TourneyId", &TourneyInfo::TourneyId);
  members("StartDate", &TourneyInfo::StartDate);
  members("EndDate", &TourneyInfo::EndDate);
  members("Participants", &TourneyInfo::Participants).NotDefault();
}

CustomScore& CustomScore::AddScore(const std::string& key, int value) {
  // For a new level the fallback is `value` itself, so that is what gets stored. With 2 stars
  // held, adding 3 stores 3, and adding 1 after that leaves 3.
  Stars.Set(key, std::max(value, GetValue(key, value)));
  return *this;
}

int CustomScore::GetTotalStars() const {
  int total = 0;
  for (const auto& [level, stars] : Stars) total += stars;
  return total;
}

void CustomScore::Describe(Members<CustomScore>& members) { members("Stars", &CustomScore::Stars); }

void UnsentScore::Add(const std::string& tourneyId, const std::string& level, int stars) {
  // Without a tournament's id the stars go to Undated, where a change of tournament does not touch
  // them.
  if (tourneyId.empty()) {
    Undated.AddScore(level, stars);
    return;
  }
  // Stars of another tournament must not mix with the new one's. The id is set only afterwards,
  // because ForgetTourney clears it.
  if (TourneyId != tourneyId) ForgetTourney();
  TourneyId = tourneyId;
  AddScore(level, stars);
}

CustomScore UnsentScore::All() const {
  // Takes only the CustomScore part, without TourneyId and Undated. The loop then merges the
  // undated stars: 2 for a level here and 3 in Undated give 3.
  CustomScore all = *this;
  for (const auto& [level, stars] : Undated.Stars) all.AddScore(level, stars);
  return all;
}

// Expects the score that is held elsewhere. Levels it does not mention go on waiting.
void UnsentScore::Confirm(const CustomScore& held) {
  for (const auto& [level, stars] : held.Stars) {
    // The cast gives both pointers the same type, which the braced list needs.
    for (CustomScore* waiting : {static_cast<CustomScore*>(this), &Undated}) {
      // With 3 stars waiting, a held 2 leaves them and a held 3 removes them. A level that is not
      // waiting counts as 0 and passes the test too, with nothing to remove.
      if (stars >= waiting->GetValue(level, 0)) waiting->Stars.Remove(level);
    }
  }
}

// Undated stays as it is, since its stars belong to no known tournament.
void UnsentScore::ForgetTourney() {
  if (TourneyId.empty()) return;
  TourneyId.clear();
  Stars.Clear();
}

void UnsentScore::Describe(Members<UnsentScore>& members) {
  members.Inherit<CustomScore>();
  members("TourneyId", &UnsentScore::TourneyId);
  members("Undated", &UnsentScore::Undated);
}

void KeptTourney::Describe(Members<KeptTourney>& members) {
  members("TourneyInfo", &KeptTourney::TourneyInfo);
  members("Stars", &KeptTourney::Stars);
  members("PaidLeague", &KeptTourney::PaidLeague);
  members("PaidGlobal", &KeptTourney::PaidGlobal);
}

// Without the first test, an entry with no id would pass for the player's own whenever the user id
// is empty as well.
bool TourneyLeaderboardItem::IsMine() const { return !PlayerId.empty() && PlayerId == Qivas::UserId(); }

void TourneyLeaderboardItem::Describe(Members<TourneyLeaderboardItem>& members) {
  members("Score", &TourneyLeaderboardItem::Score);
  members("PlayerId", &TourneyLeaderboardItem::PlayerId);
  members("PlayerData", &TourneyLeaderboardItem::PlayerData).NotDefault();
}

void TourneyScore::Describe(Members<TourneyScore>& members) {
  members.Inherit<TourneyLeaderboardItem>();
  members("TourneyId", &TourneyScore::TourneyId);
  members("LeagueId", &TourneyScore::LeagueId);
  members("Skill", &TourneyScore::Skill);
  members("CustomScore", &TourneyScore::CustomScore);
}

void TourneyLeaderboard::Describe(Members<TourneyLeaderboard>& members) {
  members("TourneyId", &TourneyLeaderboard::TourneyId);
  members("PlayerId", &TourneyLeaderboard::PlayerId);
  members("Rank", &TourneyLeaderboard::Rank);
  members("Table", &TourneyLeaderboard::Table);
}

void TourneyLeagueLeaderboard::Describe(Members<TourneyLeagueLeaderboard>& members) {
  members.Inherit<TourneyLeaderboard>();
  members("LeagueId", &TourneyLeagueLeaderboard::LeagueId);
}

// SaveScoreRequest builds on this, so its requests are filled in here too. The time is that of
// making the request, not of sending it.
GetLeaderboardRequest::GetLeaderboardRequest() {
  if (!QivasTournamentManager::EnableTourneyForTesters()) return;
  MeDo = QivIdentifiers::Instance()->QivAdvertiserId();
  MeTo = QivUnbiasedTime::UtcIsoString();
}

void GetLeaderboardRequest::Describe(Members<GetLeaderboardRequest>& members) {
  members.Inherit<APIRequest>();
  members("TourneyId", &GetLeaderboardRequest::TourneyId);
  members("LeagueId", &GetLeaderboardRequest::LeagueId).NotDefault();
  members("MeDo", &GetLeaderboardRequest::MeDo);
  members("MeTo", &GetLeaderboardRequest::MeTo);
}

void GetLeaderboardResponse::Describe(Members<GetLeaderboardResponse>& members) {
  members.Inherit<APIResponse>();
  members("GlobalLb", &GetLeaderboardResponse::GlobalLb);
  members("LeagueLb", &GetLeaderboardResponse::LeagueLb);
  members("TourneyInfo", &GetLeaderboardResponse::TourneyInfo);
  members("IsEnded", &GetLeaderboardResponse::IsEnded).NotDefault();
}

// Without a score the player's data is dropped along with it, while Skill stays as it is. A
// missing CustomScore is treated like one without a score.
void SaveScoreRequest::CleanUp() {
  if (CustomScore && CustomScore->HasScore()) return;
  CustomScore = nullptr;
  PlayerData = nullptr;
}

void SaveScoreRequest::Describe(Members<SaveScoreRequest>& members) {
  members.Inherit<GetLeaderboardRequest>();
  members("CustomScore", &SaveScoreRequest::CustomScore);
  members("PlayerData", &SaveScoreRequest::PlayerData);
  members("Skill", &SaveScoreRequest::Skill).NotDefault();
}

void SaveScoreResponse::Describe(Members<SaveScoreResponse>& members) {
  members.Inherit<APIResponse>();
  members("TourneyInfo", &SaveScoreResponse::TourneyInfo);
  members("Score", &SaveScoreResponse::Score);
}

void TourneyNotification::Describe(Members<TourneyNotification>& members) {
  members("TourneyId", &TourneyNotification::TourneyId);
  members("EndDate", &TourneyNotification::EndDate);
  members("TourneyEndWarningNotificationId", &TourneyNotification::TourneyEndWarningNotificationId);
  members("TourneyStartNotificationId", &TourneyNotification::TourneyStartNotificationId);
  members("TourneyEndNotificationId", &TourneyNotification::TourneyEndNotificationId);
}

namespace {

struct PrizeRow {
  int first, last, gifts, coins;
};

// The rows count only while the table is empty; later calls return it unchanged. Both ends of a
// row belong to it: {4, 6, 0, 5} becomes one prize for ranks 4, 5 and 6 with no gifts and 5 coins.
const TournamentRewards::Table& Filled(TournamentRewards::Table& table, std::initializer_list<PrizeRow> rows) {
  if (!table.empty()) return table;
  for (const PrizeRow& row : rows) {
    Prize& prize = *table.emplace_back(MakeShared<Prize>(Prize{{}, row.gifts, row.coins}));
    for (int rank = row.first; rank <= row.last; rank++) prize.RankRange.push_back(rank);
  }
  return table;
}

// Null for a rank that no row covers, so callers must check. The prize is shared with the table,
// and a change to it would show in every later lookup.
Shared<Prize> PrizeOf(const TournamentRewards::Table& table, int rank) {
  for (const auto& prize : table) {
    if (std::ranges::count(prize->RankRange, rank) > 0) return prize;
  }
  return nullptr;
}

}  // namespace

const TournamentRewards::Table& TournamentRewards::GetLeagueReward() {
  // Ranks 2 and 3 each get 1 gift and 10 coins; from rank 7 on there is no prize.
  return Filled(leagueRewards, {{1, 1, 2, 25}, {2, 3, 1, 10}, {4, 6, 0, 5}});
}

const TournamentRewards::Table& TournamentRewards::GetGlobalRewards() {
  // Rank 9 falls into {8, 9, 1, 50} and gets 1 gift and 50 coins. Rank 25 is the last with a
  // prize.
  return Filled(
      globalRewards,
      {{1, 1, 3, 250}, {2, 2, 3, 100}, {3, 3, 2, 100}, {4, 5, 2, 75}, {6, 7, 2, 50}, {8, 9, 1, 50}, {10, 25, 1, 25}});
}

Shared<Prize> TournamentRewards::GetLeaguePrize(int rank) { return PrizeOf(GetLeagueReward(), rank); }
Shared<Prize> TournamentRewards::GetGlobalPrize(int rank) { return PrizeOf(GetGlobalRewards(), rank); }

}  // namespace tourneyapi
