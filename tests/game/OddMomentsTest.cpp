/*
 * Puts the player into awkward moments and checks that whatever is due still arrives. Each
 * function plays one scene in a game of its own and returns the result as a short text. The table
 * at the end pairs these functions with the expected texts, and a single test runs each row by its
 * index. Kills, restarts and jumps of the clock come in the midst of a scene, so the results rest
 * on what the game has kept by then.
 */
#include <gtest/gtest.h>

#include "PlayedClans.h"
#include "Player.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Button.h"
#include "events/island/CupidGameplayManager.h"
#include "events/island/CupidIslandBoardTile.h"
#include "events/island/CupidIslandManager.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/buildings/BuildingManager.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "rewards/admin/AdminGiftChecker.h"
#include "rewards/quests/QivQuestManager.h"
#include "ui/dialogs/QivDialogUI.h"

namespace {

using Board = CupidGameplayManager;
using Island = CupidIslandManager;

int Lives() { return ItemManager::Instance()->GetLife(); }

// ---- Lives ----

// The first one is back four minutes before the last one goes.
void LoseAllInTwentyMinutes(Player& game) {
  game.OpenMap(64);
  game.CloseGreetings();
  GlobalData::Level = 63;
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  // Lives are lost only once the level really runs and can be paused, since one of the scenes goes
  // on through the settings.
  game.PlayUntil([] { return Player::IsLevelRunning() && GameplayController::Instance()->canPause; }, 30);
  while (Lives() > 0) {
    ItemManager::Instance()->SpendLife(1);
    // The clock moves after the last loss too, so five losses take 5 * 4 = 20 minutes.
    game.MoveDate(TimeSpan::FromMinutes(4));
  }
}

std::string LeaveAfterLosses() {
  Player game;
  LoseAllInTwentyMinutes(game);
  GameSceneController::Instance()->GoToHomeScene();
  game.WaitForCurtain();
  game.Run(2);
  return Format("{0} lives", Lives());
}

std::string RestartAfterLosses() {
  Player game;
  LoseAllInTwentyMinutes(game);
  game.Tap("HUD/Settings");
  game.TapWhenShown("Setting/Panel/Buttons/Restart");
  game.Run(2);
  // The shop for lives would cover the level if none were left, so its close button tells the two
  // results apart.
  return game.CanTap("BuyLifeUI/Close") ? "lives are sold" : "may restart";
}

// Three mates have given one life each.
std::string ClaimFromMates(int have) {
  PlayedClans game;
  game.Arrive();
  game.FoundAs("Lea", "Roses");
  game.OpenClans();
  game.Join("Roses");
  // Only one life while asking. The number that matters is set after the mates have given, so it
  // is what the player has on coming back.
  ItemManager::Lifes = 1;
  game.Press("Ask");
  auto chat = game.Ask("Lea", "getClanChats", R"({"ClanId":"clan-1"})")["ChatList"];
  // The mates' gifts have to name this request, so its id is read from the chat through Lea's
  // account.
  const std::string request = chat.Items()[0]["MessageId"].AsText();
  for (const char* mate : {"Max", "Mia", "Tom"}) {
    game.JoinAs(mate, "clan-1");
    game.Ask(mate, "createClanChat",
             R"({"ClanId":"clan-1","Type":"GiftDonation","GiftDonationData":{"Count":1,"GiftRequestChatId":")" +
                 request + R"("}})");
  }
  ItemManager::Lifes = have;
  game.ComeBackAfter(5);
  game.PressInRow("Claim", "Claim");
  game.Run(4);
  // The row keeps its button while something is left in it: with 2 lives all three gifts fit and
  // give 5, with 4 only one fits and the others wait.
  return Format("{0} lives, ", Lives()) + (game.CanTap("Claim") ? "more in the row" : "all taken");
}

std::string MinutesOfEndlessLife() {
  // Rounded, because some seconds pass between the gift and this look at the time left.
  return Format("{0} minutes", RoundToInt(ItemManager::Instance()->GetInfiniteTimeRemaining().TotalMinutes()));
}

std::string ClaimLivesOfQuest() {
  Player game;
  game.OpenMap(64);
  // The reward is exchanged before the quest is completed, so the claim below pays these three
  // lives.
  QivQuestManager::Instance()->ActiveQuest()->reward =
      MakeShared<GiftReward>(GiftType::LIFE, 3, ReasonLabel::QuestGift);
  QivQuestManager::Instance()->CompleteForTesting();
  game.CloseGreetings();
  game.TapWhenShown("Left/Quest");
  game.TapWhenShown("QivQuestUI/Panel/Claim");
  game.RunUntil([] { return OwedGifts::All().empty(); });
  // With all lives there, the gift turns into endless life, five minutes for each: 3 lives give 15
  // minutes and 1 gives 5.
  return MinutesOfEndlessLife();
}

// The game ended before the life could fly.
std::string ComeBackForALife() {
  Player game;
  game.OpenMap(64);
  OwedGifts::Add({MakeShared<GiftReward>(GiftType::LIFE, 1, ReasonLabel::VideoQuestReward)});
  // A moment for the game to take note of the gift, too short for it to be paid before the kill.
  game.Run(0.1);
  game.KillAndRestart();
  game.GoToMap();
  game.RunUntil([] { return OwedGifts::All().empty(); });
  return MinutesOfEndlessLife();
}

std::string EndInTheBackground() {
  Player game;
  game.OpenMap(30);
  const auto quests = QivQuestManager::Instance();
  quests->ActiveQuest()->tasks = {MakeShared<QivQuestTask>(QivQuestTask{QivQuestType::BUBBLE, "3", 0, 200})};
  for (int i = 0; i < 7; i++) quests->BallBursed(3);
  // The pause comes before the kill, as on a phone, so the seven fruits must be kept by then.
  game.Pause();
  game.KillAndRestart();
  game.WaitForTitle();
  return Format("{0} fruits", QivQuestManager::Instance()->ActiveQuest()->tasks[0]->counter);
}

// ---- The island ----

void OpenIsland(Player& game) {
  game.RunUntil(BillingManager::IsBillingConnected);
  game.CloseGreetings();
  game.BackOut();  // of the question for a rating
  // A scene may come here several times. A new event starts only when the last one is over.
  if (!Island::Instance()->IsEventLive()) Island::Instance()->StartNewEvent();
  game.TapWhenShown("Right/Island");
  game.TapWhenShown("CupidIslandEventStartPopup/Panel/Play");
}

void Pick(Player& game, int count) {
  for (int i = 0; i < count; i++) {
    // Both conditions are needed, as the board may not exist yet, and between picks it takes no
    // taps.
    game.RunUntil([] { return Board::HasInstance() && Board::Instance()->isClickable; });
    game.Run(0.6);
    game.Tap(
        *(*std::ranges::find(Board::Instance()->boardTiles, false, &CupidIslandBoardTile::isTilePicked))->gameObject);
    game.Run(1);
  }
}

// One set is paid, and on each island one of its picks is made before the time is over.
std::string PickOnePaidTileOnEachIsland() {
  Player game;
  game.OpenMap(24);
  // Hands over the paid set before any island is open, so the first one has to take it up.
  Island::Deliver({});
  std::string picks;
  for (int island = 0; island < 3; island++) {
    OpenIsland(game);
    Pick(game, 3);
    // The number of turns is read only when the board is ready again after the third pick.
    game.RunUntil([] { return Board::Instance()->isClickable; });
    picks += Format(" {0}", Board::Instance()->turnsLeft);
    // The readings are 3, 3 and 0, so the third island gets no fourth pick.
    if (Board::Instance()->turnsLeft > 0) Pick(game, 1);
    game.Restart();
    game.WaitForTitle();
    // Long enough to end the event, so the next round opens a new island.
    game.MoveDate(TimeSpan::FromHours(49));
    game.GoToMap();
  }
  return "picks" + picks;
}

std::string LeaveAnUnfinishedSet() {
  Player game;
  game.OpenMap(24);
  OpenIsland(game);
  Pick(game, 1);
  // Noted before the panel is closed, to show that the pick is already owed while the set is
  // unfinished.
  const bool isOwed = !OwedGifts::All().empty();
  game.TapWhenShown("CupidIslandEventGameplayPopup/Panel/Close");
  game.Run(8);
  return std::string(isOwed ? "owed" : "nothing") + (OwedGifts::All().empty() ? ", paid" : ", still owed");
}

// ---- Worlds ----

std::string World() { return Format("world {0}", MapWorldManager::Instance()->CurrentWorld()->WorldId); }

// The game ends right after the last win of the second world, where two buildings wait.
std::string StartBeforeThePortal(void (*before)()) {
  Player game;
  game.WaitForTitle();
  for (int level = 16; level <= 29; level++)
    LevelPlayerPrefs::SetScore(level, LevelPlayerPrefs::GetScoreForStar(level, 3));
  game.OpenMap(30);
  // Building 0 is done here, which leaves 1 and 2 for BuildAll.
  BuildingManager::Instance()->MarkBuildingAsConstucted(0);
  LevelPlayerPrefs::SetUnlock(31);
  // Runs before the restart, so its effect has to be found again by the new start.
  before();
  game.Restart();
  game.WaitForTitle();
  game.Tap("Buttons/Play");
  game.WaitForCurtain();
  // Without a further step the player is still in world 2. Finished buildings, or a start of level
  // 31, put him in world 3.
  return World();
}

void BuildAll() {
  for (const int building : {1, 2}) BuildingManager::Instance()->MarkBuildingAsConstucted(building);
}

std::string TakeLevelsFromTheOperators() {
  Player game;
  game.OpenMap(3);
  game.CloseGreetings();
  AdminGift gift;
  gift.Id = "levels";
  gift.Message = "Have a look at a later world.";
  gift.UnlockTillLevel = 100;
  AdminGiftChecker::Instance()->AwardAdminGift(gift);
  game.Run(1);
  // Searched for below the dialog itself, so no button of the map is tapped by mistake.
  game.Tap(*Scenes::FindFirst<QivDialogUI>()->buttonParent->GetBelow<Button>()->gameObject);
  game.Run(8);
  return World();
}

// ---- The table ----

// What is due, given or paid arrives, whatever the player does at that moment.
const struct {
  // Shown only when the row fails, to tell which scene it was.
  const char* moment;
  std::string (*play)();
  const char* outcome;
} moments[] = {
    {"a life is back before the last one is lost", LeaveAfterLosses, "1 lives"},
    {"the same, and he begins anew", RestartAfterLosses, "may restart"},
    {"mates have given more than there is room for", [] { return ClaimFromMates(4); }, "5 lives, more in the row"},
    {"mates have given lives, and all are there", [] { return ClaimFromMates(5); }, "5 lives, more in the row"},
    {"mates have given what there is room for", [] { return ClaimFromMates(2); }, "5 lives, all taken"},
    {"the quest brings lives, and all are there", ClaimLivesOfQuest, "15 minutes"},
    {"a life comes late, and all are there", ComeBackForALife, "5 minutes"},
    {"the phone ends the game in the background", EndInTheBackground, "7 fruits"},
    {"an island ends within a paid set", PickOnePaidTileOnEachIsland, "picks 3 3 0"},
    {"he leaves an island within a set", LeaveAnUnfinishedSet, "owed, paid"},
    {"the game ends before the portal", [] { return StartBeforeThePortal([] {}); }, "world 2"},
    {"the same, and all is built", [] { return StartBeforeThePortal(BuildAll); }, "world 3"},
    {"he has begun the level behind the portal",
     [] { return StartBeforeThePortal([] { LevelUpMonitor::Instance()->LevelStarted(31); }); }, "world 3"},
    {"the operators open levels on the map", TakeLevelsFromTheOperators, "world 7"},
};

class OddMomentsTest : public testing::TestWithParam<size_t> {};

TEST_P(OddMomentsTest, WhatIsDueArrives) {
  const auto& [moment, play, outcome] = moments[GetParam()];
  EXPECT_EQ(play(), outcome) << moment;
}

// The parameter is the row's index, from 0 to one less than the table's size, so a new row is run
// without a change here.
INSTANTIATE_TEST_SUITE_P(All, OddMomentsTest, testing::Range<size_t>(0, std::size(moments)));

}  // namespace
