#include <gtest/gtest.h>

#include "Interruptions.h"
#include "Player.h"
#include "backend/Qivas.h"
#include "competition/tourney/OldTourneyRecords.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TournamentPopup.h"
#include "competition/tourney/TourneyPage.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "engine/net/Reachability.h"
#include "events/timed/LevelNews.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "rewards/OwedGifts.h"
#include "services/backend/LocalBackend.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "ui/texts/QivText.h"

namespace {

const DateTime sunday(2025, 3, 2, 10, 0, 0, DateKind::Utc);  // the map opens on the Tuesday after it

QivasTournamentManager& Tourney() { return *QivasTournamentManager::Instance(); }

void Win(Player& game, int level, int stars) {
  game.RunUntil(&Qivas::IsInitialized);
  const int before = Tourney().GetStarOfPlayer();
  LevelNews{LevelNews::Won, level, stars, stars}.Tell();
  game.RunUntil([&] { return Tourney().GetStarOfPlayer() == before + stars; });
}

void Fetch(Player& game) {
  game.RunUntil(&Qivas::IsInitialized);
  const auto before = Tourney().globalLb;
  Tourney().RefreshLeaderboard(0, true);
  game.RunUntil([&] { return Tourney().globalLb != before; });
}

void OpenTourneyTab(Player& game) {
  game.CloseGreetings();
  game.TapWhenShown("Tabs/Tournament");
  game.Run(2);
}

// First in the league and in the world.
void WinLastWeek(Player& game) {
  Win(game, 1, 900);
  game.MoveDate(TimeSpan::FromDays(7));
}

void OpenPrize(Player& game) {
  game.CloseGreetings();
  Fetch(game);
  game.RunUntil([&] { return game.CanTap("League Chest"); });
  game.Run(1);
}

int64_t Coins() { return Player::Holds({})["coins"]; }

class TourneyTest : public testing::Test {
 protected:
  void Open(int level) {
    game.SetDate(sunday);
    game.OpenMap(level);
  }
  std::string Text(const std::string& path) { return game.Get<QivText>(path)->Get(); }
  int Rows() {
    return std::ranges::count_if(TournamentPopup::Instance()->leaderboardView,
                                 [](const auto& row) { return row->gameObject->IsActive(); });
  }
  Player game;
};

TEST_F(TourneyTest, BelowItsLevelThePageSaysWhenItOpens) {
  game.LetGreet("tournament");
  Open(12);
  game.CloseGreetings();
  EXPECT_TRUE(game.CanTap("Right/Coming Next"));
  EXPECT_FALSE(game.Find("Next Unlock/Bubble")->IsActive());
  OpenTourneyTab(game);
  EXPECT_EQ(Text("On/Locked/Text"), "Unlocks at Level 40");
}

TEST_F(TourneyTest, ThePlayerIsWelcomedJoinsWithAWinAndClimbs) {
  game.LetGreet("tournament");
  Open(42);
  game.RunUntil([&] { return game.CanTap("TourneyWelcomePopUp[On]/Panel/Okay"); });
  game.Run(1);
  game.Tap("TourneyWelcomePopUp[On]/Panel/Okay");
  game.Run(2);
  EXPECT_TRUE(game.Find("Board/Join")->IsActiveInTree());

  Win(game, 41, 3);
  Fetch(game);
  const int rank = Tourney().GetOngoingTourneyLeagueRank();
  EXPECT_GT(rank, 3);
  Win(game, 42, 60);  // without a new fetch
  game.Run(2);
  EXPECT_EQ(Text("Card/Rank"), "1");
  EXPECT_EQ(Rows(), 50);
  const auto first = TournamentPopup::Instance()->leaderboardView[0];
  EXPECT_TRUE(first->IsMe);
  EXPECT_EQ(first->ScoreVal, 63);
  EXPECT_EQ(Text("Time/Left"), "5 days");

  game.Drag(Vector2(200, 600), Vector2(500, 610));
  game.Run(0.5);
  EXPECT_FALSE(first->IsMe);
  game.Tap("Card/Face");
  game.TapWhenShown("Avatar3");
  game.TapWhenShown("AvtaarSelectionPopup[Off]/Panel/Confirm");
  game.Run(1);
  EXPECT_EQ(Tourney().PlayerProfileId, 3);
  game.Tap("Board/Help");
  game.Run(1);
  game.PressBack();
  game.TapWhenShown("On/Board/Play");
  game.RunUntil([&] { return game.CanTap("Play Dialog/Popup/Panel/Play"); });
}

TEST_F(TourneyTest, TwoPlayersStandInOneTable) {
  Open(42);
  Win(game, 41, 99);
  game.SwitchDevice(1);
  game.OpenMap(42);
  Win(game, 41, 95);
  Fetch(game);
  EXPECT_EQ(Tourney().leagueLb->Table[0]->PlayerId, "user-1");
  EXPECT_EQ(Tourney().leagueLb->Rank, 2);
}

TEST_F(TourneyTest, AChestThatWasOpenedStaysEmptyAndTheNextWeekBegins) {
  Open(42);
  WinLastWeek(game);
  game.Restart();
  game.GoToMap();
  OpenPrize(game);
  const int64_t coins = Coins();
  game.Tap("League Chest");
  game.KillAndRestart();
  game.GoToMap();
  game.CloseGreetings();
  Fetch(game);
  game.TapWhenShown("Global Chest");
  EXPECT_FALSE(game.Find("League Chest")->IsActive());
  game.RunUntil([] { return OwedGifts::All().empty() && Tourney().tourney; });
  EXPECT_EQ(Coins(), coins + 25 + 250);
  EXPECT_GT(Tourney().GetOnGoingTourneyRemainingTime(), TimeSpan());
  EXPECT_EQ(Tourney().GetStarOfPlayer(), 0);
}

TEST_F(TourneyTest, LeavingTheTabCollectsThePrize) {
  Open(42);
  WinLastWeek(game);
  game.Restart();
  game.GoToMap();
  OpenPrize(game);
  const int64_t coins = Coins();
  PaginationTabController::Instance()->GoToPage(TABS::MAP);
  game.Run(10);
  EXPECT_EQ(Coins(), coins + (25 + 250) * 20);
  EXPECT_TRUE(game.IsMapFree());
  OpenTourneyTab(game);
  EXPECT_TRUE(game.CanTap("On/Board/Play"));
}

TEST_F(TourneyTest, StarsWaitWhileTheBackendFailsAndOfflineThePageSaysSo) {
  Open(42);
  game.RunUntil(&Qivas::IsInitialized);
  auto& server = Service<Backend>::As<LocalBackend>()->server;
  server.AnswerNext("/StarTourneyAPI/saveScore", {.body = "<html>"});
  Tourney().ReportTourneyScore(40, 2);
  game.Run(3);
  EXPECT_EQ(Tourney().GetStarOfPlayer(), 0);
  Tourney().ReportTourneyScore(41, 3);
  game.RunUntil([] { return Tourney().GetStarOfPlayer() == 5; });

  Reachability::Set(NetworkKind::None);
  game.RunUntil([] { return !QivReachability::Instance()->IsReachable(); }, 90);
  OpenTourneyTab(game);
  EXPECT_TRUE(game.Find("Tournament/Popups/InternetWarningPopup[Off]")->IsActiveInTree());
  EXPECT_TRUE(game.BackOut());
}

TEST_F(TourneyTest, NewStarsFlyToTheTab) {
  Open(42);
  game.CloseGreetings();
  game.Run(2);
  GlobalData::PreviousLevelNewStar = 2;
  game.ComeBackFrom(42);
  game.RunUntil([&] { return game.Find("Trophy") && game.Find("Trophy")->IsActive(); });
  game.Run(0.6);
  game.RunUntil([&] { return !game.Find("Trophy"); });
}

TEST_F(TourneyTest, TheFlagWindowAndTheMessageLeadBackToTheMap) {
  Open(42);
  OpenTourneyTab(game);
  TournamentPopup::Instance()->ChangeFlag();
  game.TapWhenShown("FlagChangePopUp/Panel/Close");
  game.Run(1);
  TourneyPopupManager::Instance()->ShowTourneyMessageUI();
  game.TapWhenShown("TourneyMessagePopup/Panel/Close");
  game.RunUntil([&] { return game.IsMapFree(); });
}

TEST_F(TourneyTest, TheEndIsAnnouncedOnceHoweverOftenTheBoardsAreFetched) {
  Open(42);
  game.Run(15);
  Fetch(game);
  Fetch(game);
  game.Run(60);  // they are posted one by one
  const auto planned = Service<NotificationCenter>::As<LocalNotificationCenter>()->Calls("Post");
  EXPECT_EQ(std::ranges::count_if(planned,
                                  [](const auto& call) { return call.ToText().find("Tourney") != std::string::npos; }),
            3);
}

TEST_F(TourneyTest, ATesterSeesThePrizeScreenAndGetsNothing) {
  Open(42);
  game.CloseGreetings();
  game.Run(2);
  const std::string before = Player::Belongings();
  AppConfig::test_TournetRewardReady = true;
  ShowAdPopup::ShowTourneyRewardedPopup();
  game.TapWhenShown("Content/Panel/Collect");
  game.Run(2);
  EXPECT_TRUE(game.CanTap("On/Board/Play"));
  EXPECT_EQ(Player::Belongings(), before);
}

TEST(TourneyRecordsTest, PrizesGoByRank) {
  tourneyapi::TournamentRewards rewards;
  const auto coins = [](const auto& prize) { return prize ? prize->Coin : 0; };
  for (const auto& [rank, league, global] :
       {std::tuple(0, 0, 0), {1, 25, 250}, {3, 10, 100}, {6, 5, 50}, {7, 0, 50}, {25, 0, 25}, {26, 0, 0}}) {
    EXPECT_EQ(coins(rewards.GetLeaguePrize(rank)), league) << rank;
    EXPECT_EQ(coins(rewards.GetGlobalPrize(rank)), global) << rank;
  }
}

TEST(TourneyRecordsTest, AnOldRequestNamesItsOperations) {
  const auto request = Records::FromText<oldtourney::TourneyRequest>(
      R"({"OpGetTourneyScore": {"PlayerId": "p"}, "OpGetLeagueLb": {"TourneyId": "T1", "LeagueId": "2"}})");
  EXPECT_EQ(request.ToAnalyticsString(), "OpGetLeagueLb, OpGetTourneyScore, ");
  EXPECT_EQ(request.OpGetLeagueLb->TourneyId, "T1");
}

std::string PaidPrizes() {
  return Preferences::GetText("Tourney.PP_PAID_LEAGUE") + "," + Preferences::GetText("Tourney.PP_PAID_GLOBAL");
}

void TakePrize(Player& game, const std::string& button) {
  const int64_t coins = Coins();
  game.Tap(button);
  game.RunUntil([&] { return Coins() > coins && OwedGifts::All().empty(); });
}

INTERRUPT(Tourney,
          {.name = "CollectAll",
           .level = 42,
           .prepare = WinLastWeek,
           .open = OpenPrize,
           .play = [](Player& game) { TakePrize(game, "Content/Panel/Collect"); },
           .record = PaidPrizes,
           .killsOnly = true},
          {.name = "OneChest",
           .level = 42,
           .prepare = WinLastWeek,
           .open = OpenPrize,
           .play = [](Player& game) { TakePrize(game, "League Chest"); },
           .record = PaidPrizes,
           .killsOnly = true});

}  // namespace
