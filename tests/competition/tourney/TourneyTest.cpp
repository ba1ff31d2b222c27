/*
 * Plays the weekly star tournament on a simulated phone, from the welcome to the paid prize,
 * against a local backend whose next answer a test can replace. A win is told as level news and
 * counts once the manager's stars have grown; a fetch brings new boards, and a fetch after the
 * date has moved past the week's end brings the prize. Most tests open the map first and then act
 * through taps, restarts and network changes. The last ones check plain records without a game,
 * and hand the collecting of prizes to the interruption cases.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "Player.h"
#include "backend/Qivas.h"
#include "competition/tourney/OldTourneyRecords.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TournamentPopup.h"
#include "competition/tourney/TourneyHelper.h"
#include "competition/tourney/TourneyPage.h"
#include "competition/tourney/TourneyResponseStub.h"
#include "competition/tourney/TourneyRewardPopupView.h"
#include "competition/tourney/TourneyUITransitions.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "engine/input/Typing.h"
#include "engine/net/Reachability.h"
#include "engine/ui/Canvas.h"
#include "events/timed/LevelNews.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "services/backend/LocalBackend.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

namespace {

const DateTime sunday(2025, 3, 2, 10, 0, 0, DateKind::Utc);  // the map opens on the Tuesday after it

// Looks the manager up at each call, so a test that restarts the game keeps no reference from
// before.
QivasTournamentManager& Tourney() { return *QivasTournamentManager::Instance(); }

// Waits until the count has grown by exactly these stars: with 3 before and 60 won, until it is
// 63. Where a report is meant to fail, or other stars are still unsent, the tests call
// ReportTourneyScore themselves, as this sum would not come out.
void Win(Player& game, int level, int stars) {
  game.RunUntil(&Qivas::IsInitialized);
  const int before = Tourney().GetStarOfPlayer();
  LevelNews{LevelNews::Won, level, stars, stars}.Tell();
  game.RunUntil([&] { return Tourney().GetStarOfPlayer() == before + stars; });
}

// Ends only when another global board has replaced the one from before. An answer that brings no
// board therefore doesn't end the wait.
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
  // Win returns after the stars have been counted. If the date moved earlier, the 900 stars could
  // fall into the new week and last week would have no winner.
  Win(game, 1, 900);
  game.MoveDate(TimeSpan::FromDays(7));
}

// The fetch has to come before the wait for the chest, because it is the answer from the backend
// that tells of the ended week and its prize.
void OpenPrize(Player& game) {
  game.CloseGreetings();
  Fetch(game);
  game.RunUntil([&] { return game.CanTap("League Chest"); });
  game.Run(1);
}

// The reply must be set before the request that it is meant for goes out. Requests after it get
// the backend's usual answers again.
void AnswerNext(const std::string& path, const LocalReply& reply) {
  Service<Backend>::As<LocalBackend>()->server.AnswerNext("/StarTourneyAPI/" + path, reply);
}

int64_t Coins() { return Player::Holds({})["coins"]; }

class TourneyTest : public testing::Test {
 protected:
  // The date has to stand before the map opens, since the tests count on the weekday, as with the
  // "5 days" that are left.
  void Open(int level) {
    game.SetDate(sunday);
    game.OpenMap(level);
  }
  std::string Text(const std::string& path) { return game.Get<QivText>(path)->Get(); }
  // The view also keeps rows that are switched off, so its size would not tell how many the player
  // sees.
  int Rows() {
    return std::ranges::count_if(TournamentPopup::Instance()->leaderboardView,
                                 [](const auto& row) { return row->gameObject->IsActive(); });
  }
  Player game;
};

// Level 4 is below the 40 that the page names, so the tab opens but shows its locked side.
TEST_F(TourneyTest, BelowItsLevelThePageSaysWhenItOpens) {
  game.LetGreet("tournament");
  Open(4);
  game.CloseGreetings();
  EXPECT_TRUE(game.CanTap("Right/Sale/Next"));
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

  // Three stars leave the player below the third rank. The 60 of the next win make 63, and the
  // open board must put him first by itself, as no new answer has come to sort it.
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
  EXPECT_EQ(Text("Time/Number"), "5 days");

  // The quick slip from one tab to the other must not change the board, so the first row is still
  // the player's. The second drag goes 300 sideways and only 10 in height; that one does change
  // it, and the first row then belongs to somebody else.
  game.Drag("Board/League", "Board/Global", 0.2);  // a finger that slips on the tabs
  game.Run(0.5);
  EXPECT_TRUE(first->IsMe);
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

TEST_F(TourneyTest, NoEndIsToldBeforeItIsKnown) {
  game.LetGreet("tournament");
  // The first answer comes late and fails, so the page opens without knowing the week's end. It
  // must hide the time until the fetch below has brought one.
  AnswerNext("getLeaderboard", {.status = 503, .delay = 8});
  Open(42);
  game.RunUntil([&] { return game.CanTap("TourneyWelcomePopUp[On]/Panel/Okay"); });
  const auto end = game.Get<CanvasGroup>("Board/Time");
  EXPECT_EQ(end->alpha, 0);
  Fetch(game);
  EXPECT_EQ(end->alpha, 1);
  EXPECT_EQ(Text("Time/Number"), "5 days");
}

// The first phone's 99 stars must show up on the second phone, whose own 95 then take rank 2.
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

// With 95 stars each, both phones must see rank 1 after the end, instead of one of them being put
// second by the order of the reports.
TEST_F(TourneyTest, EqualStarsShareThePrize) {
  Open(42);
  Win(game, 41, 95);
  game.SwitchDevice(1);
  game.OpenMap(42);
  Win(game, 41, 95);
  game.MoveDate(TimeSpan::FromDays(7));
  for (const int device : {0, 1}) {
    game.SwitchDevice(device);
    game.GoToMap();
    game.CloseGreetings();
    Fetch(game);
    EXPECT_EQ(Tourney().GetOngoingTourneyLeagueRank(), 1) << device;
  }
}

// The first level on Monday is won before anybody has told that the week is over.
TEST_F(TourneyTest, StarsThatAreWonAfterTheEndCountInTheNextWeekAndUnsentOnesDoNot) {
  Open(42);
  Win(game, 41, 3);
  // Each round leaves 20 stars unsent in the old week and then wins 3 * 3 = 9 before the manager
  // has learned of the new one. The result must be 9, not 29. In the second round the phone is
  // offline and the game is killed, so the nine stars must also outlive the process.
  for (const bool isOffline : {false, true}) {
    const std::string week = Tourney().tourney->TourneyId;
    AnswerNext("saveScore", {.status = 503});
    Tourney().ReportTourneyScore(40, 20);
    game.Run(3);
    game.Pause();
    if (isOffline) Reachability::Set(NetworkKind::None);
    game.MoveDate(TimeSpan::FromDays(7));
    game.Resume();
    for (int level = 42; level <= 44; level++) Tourney().ReportTourneyScore(level, 3);
    game.Run(1);
    if (isOffline) {
      game.KillAndRestart();
      Reachability::Set(NetworkKind::LocalNetwork);
      game.GoToMap();
    }
    // The changed id marks the new week. Stars read before that could still be those of the old
    // one.
    game.RunUntil([&] { return Tourney().tourney && Tourney().tourney->TourneyId != week; }, 200);
    game.Run(10);
    EXPECT_EQ(Tourney().GetStarOfPlayer(), 9) << isOffline;
  }
}

TEST_F(TourneyTest, AChestThatWasOpenedStaysEmptyAndTheNextWeekBegins) {
  Open(42);
  WinLastWeek(game);
  game.Restart();
  game.GoToMap();
  OpenPrize(game);
  // Counted before the first chest is tapped, so that the sum at the end covers both chests, the
  // one before the kill and the one after it.
  const int64_t coins = Coins();
  game.Tap("League Chest");
  game.KillAndRestart();
  game.GoToMap();
  game.CloseGreetings();
  Fetch(game);
  game.TapWhenShown("Global Chest");
  EXPECT_FALSE(game.Find("League Chest")->IsActive());
  EXPECT_EQ(Text("League Rank"), "1");
  game.RunUntil([] { return OwedGifts::All().empty() && Tourney().tourney; });
  // First place gives 25 in the league and 250 in the world, paid at 20 coins each: 275 * 20 =
  // 5500. A chest paid twice over the kill would exceed this.
  EXPECT_EQ(Coins(), coins + (25 + 250) * 20);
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
  // The page is left with neither chest nor button touched, and yet both prizes must be paid, with
  // the map free afterwards.
  PaginationTabController::Instance()->GoToPage(TABS::MAP);
  game.Run(10);
  EXPECT_EQ(Coins(), coins + (25 + 250) * 20);
  EXPECT_TRUE(game.IsMapFree());
  OpenTourneyTab(game);
  EXPECT_TRUE(game.CanTap("On/Board/Play"));
}

TEST_F(TourneyTest, StarsWhoseReportHasFailedGoOutAtTheNextStart) {
  Open(42);
  Win(game, 39, 1);
  AnswerNext("saveScore", {.status = 503});
  Tourney().ReportTourneyScore(40, 2);
  // The failed report leaves the count at 1, but its 2 stars have to be kept for the next start.
  game.Run(3);
  EXPECT_EQ(Tourney().GetStarOfPlayer(), 1);
  game.KillAndRestart();
  game.RunUntil(&Player::IsReady);
  game.ReadLog();
  ASSERT_FALSE(Qivas::IsUserAuthorized());
  // This report comes before the user is authorized, as the check above makes sure. It must wait
  // instead of going out incomplete, and in the end 1 + 2 + 3 = 6 stars count.
  Tourney().ReportTourneyScore(41, 3);  // as a level that the kill has cut short
  EXPECT_EQ(game.ReadLog().find("Required parameters"), std::string::npos);
  game.GoToMap();
  game.RunUntil([] { return Tourney().GetStarOfPlayer() == 6; }, 150);
}

TEST_F(TourneyTest, StarsWaitWhileTheBackendFailsAndOfflineThePageSaysSo) {
  Open(42);
  game.RunUntil(&Qivas::IsInitialized);
  Win(game, 39, 1);
  // Both replies arrive without an error status, yet neither confirms the stars, so the count
  // stays at 1. Level 40 is reported in both rounds but may count once: with level 41 the sum is 1
  // + 2 + 3 = 6, not 8.
  for (const char* nonsense : {"<html>", "{}"}) {
    AnswerNext("saveScore", {.body = nonsense});
    Tourney().ReportTourneyScore(40, 2);
    game.Run(3);
    EXPECT_EQ(Tourney().GetStarOfPlayer(), 1) << nonsense;
  }
  Tourney().ReportTourneyScore(41, 3);
  game.RunUntil([] { return Tourney().GetStarOfPlayer() == 6; });

  Reachability::Set(NetworkKind::None);
  // The game notices the lost network only after a while. Opened earlier, the tab could still take
  // itself for online.
  game.RunUntil([] { return !QivReachability::Instance()->IsReachable(); }, 90);
  OpenTourneyTab(game);
  EXPECT_TRUE(game.Find("Tournament/Popups/InternetWarningPopup[Off]")->IsActiveInTree());
  game.Tap("Tabs/Clan");
  game.Run(1);
  EXPECT_TRUE(game.Find("Clan/Screens/InternetWarningPopup[Off]")->IsActiveInTree());
  game.Tap("Tabs/Tournament");
  game.Run(1);
  Reachability::Set(std::nullopt);
  // With the network back, the page has to drop its warning without another tap.
  game.RunUntil([&] { return game.CanTap("Board/Help"); }, 5);
  EXPECT_TRUE(game.BackOut());
}

TEST_F(TourneyTest, ABackendThatFailsOrTalksNonsenseIsNamedAndTheMapPlaysOn) {
  Open(42);
  Win(game, 41, 3);
  // A failed status, a body that isn't JSON, an error inside a good reply and a reply without its
  // contents. All four must lead to the same message, even the one that brings a text of its own.
  const LocalReply failures[] = {{.status = 500},
                                 {.body = "<html>"},
                                 {.body = R"({"Status": 1, "ErrorMessage": "busy"})"},
                                 {.body = R"({"TourneyInfo": {}})"}};
  for (const LocalReply& failure : failures) {
    AnswerNext("getLeaderboard", failure);
    OpenTourneyTab(game);
    ASSERT_TRUE(game.CanTap("TourneyMessagePopup/Panel/Okay")) << failure.body;
    EXPECT_EQ(Text("TourneyMessagePopup/Panel/Text"), TextStrings::Get(Localization::ID_INTERNAL_ERROR));
    EXPECT_TRUE(game.Find("Board/Offline")->IsActive());
    game.PressBack();
    game.RunUntil([&] { return game.IsMapFree(); });
  }
  // No answer is replaced from here on, so the same page must recover and fill its 50 rows.
  OpenTourneyTab(game);
  EXPECT_FALSE(game.Find("Board/Offline")->IsActive());
  EXPECT_TRUE(game.CanTap("On/Board/Play"));
  EXPECT_EQ(Rows(), 50);
}

TEST_F(TourneyTest, APrizeDoesNotOpenBeneathAnotherPopupButWaitsOnItsTab) {
  Open(42);
  WinLastWeek(game);
  game.Restart();
  game.GoToMap();
  game.CloseGreetings();
  // The play dialog is open when the prize arrives. The prize must stay pending and leave the map
  // page where it is.
  game.TapWhenShown("Guides/Play");
  game.RunUntil([] { return Tourney().IsRewardPending(); }, 90);
  game.Run(2);
  EXPECT_TRUE(PaginationTabController::Instance()->IsMapOpen());
  game.PressBack();
  game.Run(1);
  // An open keyboard holds the prize back in the same way, even when the page is asked directly to
  // show it. Once the player opens the tab himself, the chest is there.
  auto keyboard = SystemKeyboard::Open();
  TourneyPage::ShowPrizeIfMapIsFree();  // as when the boards come again
  game.Run(2);
  EXPECT_TRUE(PaginationTabController::Instance()->IsMapOpen()) << "he was writing";
  keyboard = nullptr;
  OpenTourneyTab(game);
  EXPECT_TRUE(game.CanTap("League Chest"));
}

TEST_F(TourneyTest, ALateAnswerAboutLastWeekWinsNothingInThisOne) {
  Open(42);
  WinLastWeek(game);
  game.Restart();
  game.GoToMap();
  OpenPrize(game);
  // The request leaves before the prize is collected, and its answer comes 20 later, when the new
  // week already runs. It claims an ended week and a first rank, which must not make a second
  // prize.
  AnswerNext("getLeaderboard", {.body = R"({"IsEnded": true, "LeagueLb": {"Rank": 1}})", .delay = 20});
  Tourney().RefreshLeaderboard(0, true);
  game.Run(1);
  game.Tap("Content/Panel/Collect");
  game.Run(25);
  EXPECT_FALSE(Tourney().IsRewardPending());
  EXPECT_GT(Tourney().GetOnGoingTourneyRemainingTime(), TimeSpan());
}

TEST_F(TourneyTest, PopupsThatWereLeftByTheTabsAreGoneAtTheNextVisit) {
  Open(42);
  // Each popup is left open by a change of tab. At the next visit the board must be free to tap,
  // with nothing lying over it.
  for (const char* button : {"Board/Help", "Card/Face", "Board/Card"}) {
    OpenTourneyTab(game);
    game.Tap(button);
    game.Run(1);
    game.Tap("Tabs/World");
    OpenTourneyTab(game);
    EXPECT_TRUE(game.CanTap("Board/League")) << button;
    EXPECT_TRUE(game.BackOut());
  }
}

TEST_F(TourneyTest, NewStarsFlyToTheTab) {
  Open(42);
  game.CloseGreetings();
  game.Run(2);
  // The stars have to be set before the return from the level, which starts the flight.
  GlobalData::PreviousLevelNewStar = 2;
  game.ComeBackFrom(42);
  // The trophy doesn't exist before its flight and is gone after it, so it is looked up anew each
  // time and may be null.
  game.RunUntil([&] { return game.Find("Trophy") && game.Find("Trophy")->IsActive(); });
  game.Run(0.6);
  game.RunUntil([&] { return !game.Find("Trophy"); });
}

TEST_F(TourneyTest, TheFlagOnTheCardIsChosenInItsOwnWindow) {
  Open(42);
  OpenTourneyTab(game);
  game.Tap("Board/Card/Flag");
  game.TapWhenShown("FlagChangePopUp/Panel/Flags/Content/AR");
  game.Tap("FlagChangePopUp/Panel/Confirm");
  game.Run(1);
  game.KillAndRestart();
  game.WaitForTitle();
  // Read after a kill, so the choice must have been stored and not merely shown on the card.
  EXPECT_EQ(QivSetting::Instance()->userSetting->GetAvtaarCountry(), "AR");
}

// Counts by title, as other parts of the game may post notifications too.
int Reminders() {
  const auto& all = Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications();
  return static_cast<int>(
      std::ranges::count_if(all, [](const auto& one) { return one.title.find("Tourney") != one.title.npos; }));
}

TEST_F(TourneyTest, TheEndIsAnnouncedOnceAStartAlsoToWhoOnlyLooksIn) {
  Open(42);
  // Fetching twice in one start, and starting again, must not add to the three reminders. The last
  // start below asks for no boards at all and must keep them as well.
  for (int start = 0; start < 2; start++) {
    game.Run(15);
    Fetch(game);
    Fetch(game);
    game.Run(60);  // they are posted one by one
    EXPECT_EQ(Reminders(), 3) << start;
    game.Restart();
    game.GoToMap();
  }
  game.Restart();
  game.Run(15);
  game.Pause();
  EXPECT_EQ(Reminders(), 3);
}

TEST_F(TourneyTest, TheEndIsAnnouncedToWhoWinsBeforeTheBoardsAreAsked) {
  Open(42);
  game.MoveDate(TimeSpan::FromDays(7));
  // Clearing the data leaves the manager without a tourney, which the check below confirms. The
  // win is then the first thing that can make the end known.
  Tourney().ClearAllData();
  game.Restart();
  game.GoToMap();
  ASSERT_FALSE(Tourney().tourney);
  Win(game, 1, 3);
  game.Run(15);
  game.Pause();
  EXPECT_EQ(Reminders(), 3);

  constexpr const char* key = "TournamentManger.Notification";
  auto record = QivJsonConvert::DeserializeObscuredPrefs<tourneyapi::TourneyNotification>(key);
  // A stored record without its end date must still lead to three reminders after the restart,
  // neither doubled nor lost.
  record.EndDate = {};  // earlier versions didn't store it
  QivJsonConvert::SerializeObscuredPrefs(key, record);
  game.Resume();
  game.Restart();
  game.Run(15);
  game.Pause();
  EXPECT_EQ(Reminders(), 3);
}

TEST_F(TourneyTest, TheEndIsAnnouncedToWhoIsWelcomedAfterTheBoardsHaveCome) {
  game.LetGreet("tournament");
  Open(42);
  // The boards come while the tournament is still locked, so they can't bring the reminders yet.
  // The unlocking afterwards has to do it.
  Fetch(game);
  ASSERT_FALSE(QivasTournamentManager::GetIsTourneyUnlocked());
  game.RunUntil(&QivasTournamentManager::GetIsTourneyUnlocked);
  game.Run(15);
  game.Pause();
  EXPECT_EQ(Reminders(), 3);
}

TEST_F(TourneyTest, AChestOfAnOldPrizePatternPaysOnceAndSaysWhen) {
  Open(42);
  OpenTourneyTab(game);
  // This switch lets the reward popup open although no prize has been won; the test then puts its
  // own chest into it.
  AppConfig::test_TournetRewardReady = true;
  ShowAdPopup::ShowTourneyRewardedPopup();
  const auto view = game.Get<TourneyRewardPopupView>("TourneyRewardPopup[On]");
  view->AddChest(oldtourney::PrizePattern{1, {}, 0, 5}, view->LeagueRewardView, ReasonLabel::TourneyLeague);
  const int64_t coins = Coins();
  bool isPaid = false;
  view->LeagueRewardView->GiveChestRewrads([&] { isPaid = true; });
  game.RunUntil([&] { return isPaid; });
  // Collecting everything after the chest has already paid must add nothing: the total stays at
  // 100 coins.
  view->_CollectAll();
  game.Run(5);
  EXPECT_EQ(Coins(), coins + 100);
}

TEST_F(TourneyTest, TheStripKeepsATabAndItsNeighbours) {
  Open(42);
  using Tab = TourneyUITransitions::Tab;
  const auto strip = game.Get<TourneyUITransitions>("Tournament/On/Board");
  // Country stands at index 3 of six contents. It and its neighbours 2 and 4 stay active, and the
  // strip snaps to 3 / (6 - 1) = 0.6.
  for (int i = 0; i < 6; i++) strip->contents.emplace_back(GameObject::Create("Content", strip->gameObject));
  strip->icons = strip->contents;
  strip->MoveUITo(Tab::Country);
  strip->SetTabsActive(Tab::Country);
  strip->SetIconScale(Tab::Country);
  std::string active;
  for (const auto& content : strip->contents) active += content->IsActive() ? '+' : '-';
  EXPECT_EQ(active, "--+++-");
  EXPECT_FLOAT_EQ(strip->SnapPosition, 0.6f);
  EXPECT_FLOAT_EQ(strip->icons[3]->LocalScale().x, 1.1f);
}

TEST_F(TourneyTest, ASceneWithoutThePageShowsTheTournamentAsPopups) {
  game.WaitForTitle();
  // The helper gets a canvas of its own as parent for its popups, since the title scene has no
  // tournament page to hold them.
  const auto helper = GameObject::Create("Helper")->Add<TourneyHelper>();
  helper->parentObject = GameObject::Create("Popups");
  helper->parentObject->Add<Canvas>()->sortingLayer = "UI";
  helper->parentObject->Get<Canvas>()->order = 20;
  const auto shows = [&](const std::string& button) {
    game.Run(1);
    return game.CanTap(button);
  };
  helper->ShowMainPopup({});
  EXPECT_TRUE(shows("Board/Global"));
  helper->ShowWelcomePopup();
  EXPECT_TRUE(shows("TourneyWelcomePopUp[On]/Panel/Okay"));
  helper->HideWelcomePopup();
  helper->ShowNoNetworkPopup();
  EXPECT_TRUE(shows("NoNetworkPopup[Off]/Panel/Close"));
  helper->HideNoNetworkPopup();
  // The help popup is handed to the callback, which has to show the panel itself.
  helper->ShowHelpPopup([](const Ref<GameObject>& help) { help->Get<PlaneTweener>()->Show(); });
  EXPECT_TRUE(shows("HelpScreenUI[Off]/Panel/Okay"));
  helper->HideHelpPopup();
  helper->ShowMessagePopup("Soon");
  EXPECT_TRUE(shows("TourneyMessagePopup[Off]/Panel/Okay"));
  EXPECT_EQ(Text("TourneyMessagePopup[Off]/Panel/Text"), "Soon");
  // Given nothing to show, these two must leave the board free to tap, and the flag window must
  // stay inactive.
  helper->ShowRewardPopup({});
  helper->ShowFlagChangePopup({});
  EXPECT_TRUE(shows("Board/Global"));
  EXPECT_FALSE(game.Find("FlagChangePopUp[Off]")->IsActive());
}

TEST_F(TourneyTest, TheStubAnswersWhatAnOldRequestAsks) {
  game.WaitForTitle();
  Shared<oldtourney::TourneyResponse> answer;
  // The listener is added before the request, so that it can't miss the answer.
  TourneyResponseStub::StubResponse->Add([&](Shared<oldtourney::TourneyResponse> given) { answer = given; });
  TourneyResponseStub::Instance()->Request(
      oldtourney::TourneyRequest()
          .AddGetLeagueLeaderboard(MakeShared<oldtourney::LeagueLeaderboard>("T1", "2"))
          .AddTourneyInfo(MakeShared<oldtourney::TourneyInfo>(true)));
  ASSERT_EQ(answer->lbLeague.Count(), 31);
  EXPECT_EQ(answer->lbLeague[15]->Score, 44);
  // The request asked for the league and the tourney info but not for this board, so it must be
  // empty.
  EXPECT_TRUE(answer->lbTourney.empty());
  EXPECT_TRUE(oldtourney::Tourney(answer->activeTourneyInfo[0]).IsLive());
}

TEST_F(TourneyTest, ATesterSeesThePrizeScreenAndGetsNothing) {
  Open(42);
  game.CloseGreetings();
  game.Run(2);
  // Everything the player owns is compared, not just the coins, so a gift of another kind would be
  // noticed too.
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
  // The ranks stand at the edges of the prizes: the league still pays at 6 and no longer at 7, the
  // world at 25 but not at 26. Rank 0 wins nothing, and a missing prize counts as 0 coins.
  for (const auto& [rank, league, global] :
       {std::tuple(0, 0, 0), {1, 25, 250}, {3, 10, 100}, {6, 5, 50}, {7, 0, 50}, {25, 0, 25}, {26, 0, 0}}) {
    EXPECT_EQ(coins(rewards.GetLeaguePrize(rank)), league) << rank;
    EXPECT_EQ(coins(rewards.GetGlobalPrize(rank)), global) << rank;
  }
}

TEST(TourneyRecordsTest, AnOldRequestNamesItsOperations) {
  const auto request = Records::FromText<oldtourney::TourneyRequest>(
      R"({"OpGetTourneyScore": {"PlayerId": "p"}, "OpGetLeagueLb": {"TourneyId": "T1", "LeagueId": "2"}})");
  // The names don't follow the order of the JSON, where the score request stands first. The comma
  // after the last name is part of the expected text.
  EXPECT_EQ(request.ToAnalyticsString(), "OpGetLeagueLb, OpGetTourneyScore, ");
  EXPECT_EQ(request.OpGetLeagueLb->TourneyId, "T1");
}

std::string PaidPrizes() {
  return Preferences::GetText("Tourney.PP_PAID_LEAGUE") + "," + Preferences::GetText("Tourney.PP_PAID_GLOBAL");
}

void TakePrize(Player& game, const std::string& button) {
  const int64_t coins = Coins();
  game.Tap(button);
  // Both conditions are needed. Right after the tap nothing may be owed yet, and more coins alone
  // could mean that only a part has been paid.
  game.RunUntil([&] { return Coins() > coins && OwedGifts::All().empty(); });
}

// Both cases start from a won week with the prize screen open. They differ in the tap: one
// collects everything, the other opens only the league's chest and leaves the world's chest
// closed.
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
