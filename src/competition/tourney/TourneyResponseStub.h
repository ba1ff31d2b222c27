#pragma once

#include "competition/tourney/OldTourneyRecords.h"
#include "core/QivSingleton.h"

// Answers the requests of the earlier tournament with made-up boards, for trying screens without a backend. Nothing in
// the game uses it yet.
class TourneyResponseStub : public QivSingleton<TourneyResponseStub> {
 public:
  static inline Static<Event<Shared<oldtourney::TourneyResponse>>> StubResponse;

  void Request(const oldtourney::TourneyRequest& request) const;

 private:
  static List<Shared<oldtourney::LeaderboardTuple>> GenerateLeaderboard();
};
