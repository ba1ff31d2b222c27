/*
 * Signs two players in and out on one phone while tournament weeks pass, and checks whose stars
 * and prizes the manager then holds. The fixture first ties Ben's login to the account of another
 * phone, so that a login as Ben in a test leaves the current account for "user-1". Stars come in
 * as level news, a refresh of the boards brings rank and prize, and moving the date by seven days
 * ends the week. Many steps are called for their effect alone, so their order is part of each
 * test.
 */
#include "competition/tourney/QivasTournamentManager.h"
#include "events/timed/LevelNews.h"
#include "social/account/Connected.h"
#include "social/gameservices/SocialLoginManager.h"

namespace {

// Two players and their phones, in one week of the tournament.
class TourneyAccountTest : public testing::Test {
 protected:
  // The date comes first, so that both accounts begin in the same week. Ben signs in on the first
  // phone before the switch; the tests then start on the second phone, where nobody has signed in
  // yet.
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
  // Rank and stars are read after a forced refresh. Some tests drop the returned text and call
  // this only for the refresh, which brings the prize of an ended week.
  std::string Standing() {
    Tourney().RefreshLeaderboard(0, true);
    game.Run(3);
    return std::to_string(Tourney().GetStarOfPlayer()) + " stars, rank " +
           std::to_string(Tourney().GetOngoingTourneyLeagueRank());
  }

  Connected game;
};

// The 90 + 3 stars are won before the login. The login changes the account to "user-1", and the
// same 93 stars must stand there, as must the prize after a restart in the next week.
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

// Two failed answers keep the change of owner open while Ben wins level 42, and a kill falls into
// that wait. Once his record is there he must have 2 + 3 = 5 stars, with none of Ada's 93 mixed
// in.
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
TEST_F(TourneyAccountTest, APrizeWaitsForWhoHasSignedOutAndPlaysOn) {
  game.Use("Google", Connected::Ada);
  Win(42, 90);
  game.Use("Google");
  game.MoveDate(TimeSpan::FromDays(7));
  Win(42, 4);
  game.RunUntil([] { return Tourney().GetStarOfPlayer() == 4; }, 90);  // in the new week
  game.KillAndRestart();
  game.Use("Google", Connected::Ada);
  game.RunUntil([] { return Tourney().IsRewardPending(); }, 5);
  // While the prize is pending, the manager shows the 90 stars of the ended week. Only after the
  // award does it go on to the 4 stars of the new one.
  EXPECT_EQ(Tourney().GetStarOfPlayer(), 90);

  Tourney().OnPrizeAwarded();
  game.RunUntil([] { return Tourney().GetStarOfPlayer() == 4; }, 5);
  game.Use("Google");
  game.Use("Google", Connected::Ada);
  EXPECT_FALSE(Tourney().IsRewardPending());
}

// He has been here before, so that the login leaves the account behind that has won.
TEST_F(TourneyAccountTest, APlaceThatWasWonWithoutALoginIsPaidAfterOne) {
  Win(42, 90);
  game.MoveDate(TimeSpan::FromDays(7));
  game.Restart();
  game.Use("Google", Connected::Ben);
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_TRUE(Tourney().LeaguePrize);
}

// Here the login comes late, when the map has long been open, and goes through the login manager
// itself instead of the fixture's usual way.
TEST_F(TourneyAccountTest, ItIsPaidAlsoAfterALoginOnTheMap) {
  Win(42, 90);
  game.MoveDate(TimeSpan::FromDays(7));
  game.Restart();
  game.WaitForAccount();
  game.ReturnToMap();
  game.Run(20);
  Service<GameServices>::As<LocalGameServices>()->person = Connected::Ben;
  SocialLoginManager::Instance()->SignInToPlayGames();
  game.Run(5);
  EXPECT_EQ(Qivas::UserId(), "user-1");
  EXPECT_TRUE(Tourney().LeaguePrize);
}

TEST_F(TourneyAccountTest, APrizeThatIsTakenAfterSigningOutDoesNotComeAgain) {
  game.Use("Google", Connected::Ada);
  // The first prize is won signed in but taken signed out; the second is both won and taken
  // without a login. Each round waits for the next tourney, since the following win has to count
  // in it.
  for (const int level : {42, 43}) {
    Win(level, 90);
    game.MoveDate(TimeSpan::FromDays(7));
    game.RunUntil([] { return Tourney().IsRewardPending(); }, 90);
    if (level == 42) game.Use("Google");
    Tourney().OnPrizeAwarded();
    game.RunUntil([] { return static_cast<bool>(Tourney().tourney); }, 90);
  }
  game.Use("Google", Connected::Ada);
  game.Run(70);
  EXPECT_FALSE(Tourney().IsRewardPending());
}

// The prize's popup is still open when somebody else's record comes.
TEST_F(TourneyAccountTest, APrizeThatIsShownIsGivenOnceAndTakesNothingFromWhoSignsIn) {
  game.Use("Google", Connected::Ada);
  Win(42, 90);
  game.MoveDate(TimeSpan::FromDays(7));
  Standing();
  ASSERT_TRUE(Tourney().LeaguePrize);
  game.Use("Google");
  Tourney().OnAwardPopUpOpen();
  // Ben's record and a fresh board arrive between the opening and the closing of Ada's popup. The
  // award must then settle her prize, leaving his later one untouched.
  game.Use("Google", Connected::Ben);
  Tourney().RefreshLeaderboard(0, true);
  game.Run(3);
  Tourney().OnPrizeAwarded();
  Tourney().OnAwardPopUpClosed();
  Win(42, 90);
  game.MoveDate(TimeSpan::FromDays(7));
  Standing();
  EXPECT_TRUE(Tourney().LeaguePrize);  // his own
  game.Use("Google");
  game.Use("Google", Connected::Ada);
  game.Run(3);
  EXPECT_FALSE(Tourney().LeaguePrize);
}

}  // namespace
