#include "competition/tourney/QivasTournamentManager.h"
#include "events/timed/LevelNews.h"
#include "social/account/Connected.h"

namespace {

// Two players and their phones, in one week of the tournament.
class TourneyAccountTest : public testing::Test {
 protected:
  TourneyAccountTest() {
    game.SetDate(DateTime(2025, 3, 10, 10, 0, 0, DateKind::Utc));
    Arrive(Connected::Ben);
    SwitchPhone();
  }

  static QivasTournamentManager& Tourney() { return *QivasTournamentManager::Instance(); }
  void Arrive(int person) {
    game.WaitForAccount();
    Connected::HasWon({{41, 900}});
    game.Use("Google", person);
  }
  void SwitchPhone() {
    game.SwitchDevice(1);
    game.WaitForAccount();
    Connected::HasWon({{41, 900}});
  }
  void Win(int level, int stars) {
    LevelNews{LevelNews::Won, level, stars, stars}.Tell();
    game.Run(3);
  }
  std::string Standing() {
    Tourney().RefreshLeaderboard(0, true);
    game.Run(3);
    return std::to_string(Tourney().GetStarOfPlayer()) + " stars, rank " +
           std::to_string(Tourney().GetOngoingTourneyLeagueRank());
  }

  Connected game;
};

TEST_F(TourneyAccountTest, WhoSignsInTakesHisStarsAlongAndWinsTheirPrize) {
  Win(42, 90);
  Win(43, 3);
  EXPECT_EQ(Standing(), "93 stars, rank 1");
  game.Use("Google", Connected::Ben);
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_EQ(Standing(), "93 stars, rank 1");
  game.Restart();
  game.WaitForAccount();
  game.MoveDate(TimeSpan::FromDays(7));
  Standing();
  EXPECT_TRUE(Tourney().LeaguePrize);
}

TEST_F(TourneyAccountTest, TheFormerPlayersStarsWaitForHisReturn) {
  game.Use("Google", Connected::Ada);
  Win(42, 90);
  Win(43, 3);
  game.Use("Google");
  EXPECT_EQ(Tourney().GetStarOfPlayer(), 93);  // signing out takes nothing

  // He wins the same levels, the first before his record has come.
  for (int i = 0; i < 2; i++) Connected::Backend().AnswerNext("/ScoreAPI/get", {.status = 503});
  game.Use("Google", Connected::Ben);
  ASSERT_TRUE(RecordOwner::AwaitsChange());
  Win(42, 2);
  game.KillAndRestart();
  game.WaitForAccount();
  game.Run(5);
  ASSERT_FALSE(RecordOwner::AwaitsChange());
  Win(43, 3);
  EXPECT_TRUE(Standing().starts_with("5 stars")) << Standing();

  // The answer to his last question comes when she is back.
  Connected::Backend().AnswerNext("/StarTourneyAPI/getLeaderboard", {.body = R"({"IsEnded": true})", .delay = 15});
  Tourney().RefreshLeaderboard(0, true);
  game.Use("Google");
  game.Use("Google", Connected::Ada);
  game.Run(10);
  EXPECT_EQ(Standing(), "93 stars, rank 1");
  game.Use("Google");
  game.MoveDate(TimeSpan::FromDays(7));
  game.Use("Google", Connected::Ben);
  EXPECT_FALSE(Tourney().LeaguePrize);
  game.Use("Google");
  game.Use("Google", Connected::Ada);
  game.RunUntil([] { return static_cast<bool>(Tourney().LeaguePrize); }, 90);
}

// After the week's end, only her own login can tell what she has won.
TEST_F(TourneyAccountTest, APrizeWaitsForWhoHasOnlySignedOut) {
  game.Use("Google", Connected::Ada);
  Win(42, 90);
  game.MoveDate(TimeSpan::FromDays(7));
  game.Use("Google");
  EXPECT_EQ(Standing(), "90 stars, rank 0");
  game.Use("Google", Connected::Ada);
  game.RunUntil([] { return Tourney().IsRewardPending(); }, 5);

  Tourney().OnPrizeAwarded();
  game.Run(3);
  Win(42, 90);
  game.MoveDate(TimeSpan::FromDays(7));
  game.Use("Google");
  Win(43, 4);  // who plays on without a login does so in the new week
  EXPECT_TRUE(Standing().starts_with("4 stars")) << Standing();
}

}  // namespace
