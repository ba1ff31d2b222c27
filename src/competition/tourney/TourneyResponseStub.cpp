/*
 * Answers a request from memory: each flag set in it adds one part to the response, which goes out
 * through StubResponse and not as a return value. Rows, tournament and signup carry the same stub
 * id, so they fit together.
 */
#include "competition/tourney/TourneyResponseStub.h"

#include "core/helpers/QivRandom.h"
#include "core/helpers/RandomNameUtil.h"
#include "core/time/QivUnbiasedTime.h"

namespace {

constexpr const char* stubTourneyId = "T1";

Shared<oldtourney::LeaderboardTuple> StubRow(const std::string& playerId, const std::string& name, int stars) {
  const auto row = MakeShared<oldtourney::LeaderboardTuple>();
  row->TourneyId = stubTourneyId;
  row->Country = "in";
  row->Score = stars;
  row->PlayerId = playerId;
  row->PlayerData = MakeShared<PlayerData>(0, 0, name);
  return row;
}

}  // namespace

// Its tournament ends in three minutes, so that the end can be watched.
void TourneyResponseStub::Request(const oldtourney::TourneyRequest& request) const {
  const auto response = MakeShared<oldtourney::TourneyResponse>();
  if (request.OpGetLeagueLb) response->lbLeague = GenerateLeaderboard();
  if (request.OpGetCountryLb) response->lbCountry = GenerateLeaderboard();
  if (request.OpGetTourneyLb) response->lbTourney = GenerateLeaderboard();
  if (request.OpGetPremiumLb) response->lbPremium = GenerateLeaderboard();
  if (request.OpGetTourneyInfo) {
    const auto tourney = response->activeTourneyInfo.emplace_back(MakeShared<oldtourney::TourneyServerObject>());
    tourney->TourneyId = stubTourneyId;
    // It began a day ago, so the present lies between its two dates.
    tourney->StartDate = QivUnbiasedTime::UtcNow().AddHours(-24);
    tourney->EndDate = QivUnbiasedTime::UtcNow().AddSeconds(180);
  }
  if (request.OpGetTourneySignup) {
    response->mySignup = MakeShared<oldtourney::SavedSignup>();
    response->mySignup->TourneyId = stubTourneyId;
    response->mySignup->LeagueId = std::to_string(Random::Range(1, 3));
  }
  StubResponse->Raise(response);
}

// The same fifteen stand above and below the tester, so that the list scrolls.
List<Shared<oldtourney::LeaderboardTuple>> TourneyResponseStub::GenerateLeaderboard() {
  List<Shared<oldtourney::LeaderboardTuple>> others;
  // Counts down, so the stars fall from 150 for id 15 to 10 for id 1.
  for (int id = 15; id > 0; id--)
    others.push_back(StubRow(std::to_string(id), RandomNameUtil::GetRandomName(), id * 10));
  // Rows are shared, not cloned: each made-up row stands in the result twice. The list has 15 + 1
  // + 15 = 31 entries and isn't sorted as a whole, as 150 stars follow the tester's 44.
  auto rows = others;
  rows.push_back(StubRow("tester", "Tester", 44));
  rows.insert(rows.end(), others.begin(), others.end());
  return rows;
}
