/*
 * Plays a tile-picking event through a simulated player and checks what is won, when it is paid
 * out and what outlives a kill or a lapse of time. The tests reach the event with OpenBoard and
 * then call Pick, which taps a covered tile and hands back its gifts. Picks come in sets: the
 * first is free, and later ones are bought with the shop popup or put in directly with
 * Island::Deliver. Some tests set static counters or slots of the running board by hand to choose
 * which rules the draw follows. The flows at the end use the stored board, read by Picks, as their
 * record.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "backend/Qivas.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/culture/Culture.h"
#include "events/island/CupidGameplayManager.h"
#include "events/island/CupidIslandAnimations.h"
#include "events/island/CupidIslandBoardTile.h"
#include "events/island/CupidIslandManager.h"
#include "events/island/CupidTileRewardHandler.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "map/QivLoading.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "rewards/OwedGifts.h"

namespace {

using Board = CupidGameplayManager;
using Island = CupidIslandManager;

// Paths into the popups of the event; the first belongs to the shop that comes up when a set is
// used up, the second to the board itself.
const std::string buy = "CupidIslandEventIAPPopup/Panel/Buy", leave = "CupidIslandEventGameplayPopup/Panel/Close";

// HasInstance is asked first, so that Instance() is not dereferenced before the board exists. The
// board also refuses clicks at times while it is open, so this serves between two sets as well as
// after opening.
void WaitForBoard(Player& game) {
  game.RunUntil([] { return Board::HasInstance() && Board::Instance()->isClickable; });
  game.Run(0.6);
}

// Works for a first visit and for a return: an event is started only if none is live, so after a
// restart the same island goes on. Billing has to be connected first, and greetings closed, before
// the island's button is tapped.
void OpenBoard(Player& game) {
  game.RunUntil(BillingManager::IsBillingConnected);
  game.CloseGreetings();
  if (!Island::Instance()->IsEventLive()) Island::Instance()->StartNewEvent();
  game.TapWhenShown("Right/Island");
  game.TapWhenShown("CupidIslandEventStartPopup/Panel/Play");
  WaitForBoard(game);
}

// Takes the first tile that is not picked yet, so at least one covered tile must remain. The gifts
// are read a second after the tap, once the tile has been filled; an empty result means that the
// tile won nothing.
Board::Gifts Pick(Player& game) {
  const auto tile =
      *std::ranges::find_if(Board::Instance()->boardTiles, [](const auto& one) { return !one->isTilePicked; });
  game.Tap(*tile->gameObject);
  game.Run(1);
  return tile->gifts;
}

// Counts a tile only if GEMS is its single gift. An empty tile, or one with several gifts, gives
// 0.
int Coins(const Board::Gifts& gifts) {
  return gifts.size() == 1 && gifts[0]->type == GiftType::GEMS ? gifts[0]->quantity : 0;
}

void PlayFreeSet(Player& game) {
  OpenBoard(game);
  for (int i = 0; i < 3; i++) Pick(game);
  WaitForBoard(game);
}

// Picks that were made, and those that are left with the paid ones.
std::string Picks() {
  // Reads the board from storage and not from the running manager, so the answer is what a restart
  // would find.
  const auto board = QivJsonConvert::DeserializeObscuredPrefs<Shared<CupidIslandGameData>>(Island::BOARD_KEY);
  if (!board) return "none";
  const auto made = std::ranges::count(board->tileContainerData, true, &Board::Slot::isTileOpened);
  // A paid set that has not been taken yet counts as three picks: with a pickCount of 0 and such a
  // set waiting, the line ends in "3 left".
  return Format("{0} made, {1} left", static_cast<int>(made), board->pickCount + (Island::IsSetPaid ? 3 : 0));
}

TEST(IslandTest, FollowsATreasureOnceAlsoAfterARestart) {
  // The rows bound the time in which an island may follow a treasure: still too early after 47
  // hours, possible after 49, and over after 169, an hour more than a week.
  for (const auto& [hours, comes] : {std::pair{47, false}, {49, true}, {169, false}}) {
    Player game;
    game.LetGreet("island");
    game.LetGreet("treasure");
    game.OpenMap(24);
    EndlessTreasureManager::Instance()->StartNewEvent();
    const DateTime start = Island::Now();
    game.Restart();
    game.WaitForTitle();
    // The date is moved on the title screen, so that the arrival on the map already sees the later
    // time.
    game.SetDate(start.AddHours(hours));
    game.GoToMap();
    game.CloseGreetings();
    EXPECT_EQ(Island::Instance()->IsEventLive(), comes) << hours;
    if (!comes) continue;
    // The island's own time runs out here, 98 hours after the treasure began. CanStartEvent must
    // then be false, or the same treasure would bring a second island.
    game.MoveDate(TimeSpan::FromHours(49));
    game.Run(2);
    EXPECT_FALSE(Island::Instance()->EventData);
    EXPECT_FALSE(Island::Instance()->CanStartEvent());
  }
}

// Buys each set after the free one and sums the coins of the picks, to compare them with the
// balance once the board has closed itself. The sets of 3, 3, 3, 3 and 4 turns make 16 picks.
TEST(IslandTest, TheFirstBoardIsPlayedToItsEnd) {
  Player game;
  game.OpenMap(24);
  OpenBoard(game);
  const int64_t coins = Player::Holds({})["coins"];
  int64_t wonCoins = 0;
  for (int tier = 0; tier < 5; tier++) {
    if (tier > 0) {
      game.TapWhenShown(buy);
      game.RunUntil([] { return Board::Instance()->turnsLeft > 0; });
      game.Run(1);
    }
    ASSERT_EQ(Board::Instance()->turnsLeft, tier == 4 ? 4 : 3);
    for (int pick = 0; Board::Instance()->turnsLeft > 0; pick++) {
      const Board::Gifts gifts = Pick(game);
      EXPECT_FALSE(gifts.empty());
      wonCoins += Coins(gifts);
      // The last pick of the first paid set is scripted to be coins, as DrawSet(1) also shows
      // further down.
      if (tier == 1 && pick == 2) EXPECT_GT(Coins(gifts), 0);
    }
  }
  EXPECT_EQ(Player::Holds({})["coins"], coins);  // until the board is left
  // The event data goes and the owed gifts are paid after the last pick, without a tap on the
  // close button.
  game.RunUntil([] { return !Island::Instance()->EventData && OwedGifts::All().empty(); });
  EXPECT_EQ(Player::Holds({})["coins"], coins + wonCoins);
  game.Pause();
  EXPECT_EQ(Picks(), "none");
  EXPECT_FALSE(game.Find("Right/Island")->IsActive());
}

// What the picks of one set win on a board of which nothing is opened yet.
List<CupidIslandGiftType> DrawSet(int tier) {
  const auto board = Board::Instance();
  Island::CupidIslandEventCurrentTier = tier;
  for (auto& slot : board->gameData.tileContainerData) slot.isTileOpened = false;
  List<CupidIslandGiftType> kinds;
  for (board->turnsLeft = 2; board->turnsLeft >= 0; board->turnsLeft--) {
    kinds.push_back(board->GetRewardInTile().cupidIslandGiftType);
  }
  return kinds;
}

TEST(IslandTest, PicksFollowTheScriptsAndThenTheWeights) {
  using enum CupidIslandGiftType;
  Player game;
  game.OpenMap(24);
  OpenBoard(game);
  // At 2 the second free pick wins nothing, whereas on the first board each pick has to win.
  Board::CupidIslandDisplayCounter = 2;
  std::set<bool> thirdWins;
  // The third pick is left to chance, so the set must collect both outcomes. If the odds were
  // even, 16 draws would all fall the same way about once in 32768 runs.
  for (int i = 0; i < 16; i++) {
    const auto kinds = DrawSet(0);
    EXPECT_TRUE(kinds[0] != NONE && kinds[1] == NONE);
    thirdWins.insert(kinds[2] != NONE);
  }
  EXPECT_EQ(thirdWins.size(), 2u);

  const auto firstPaid = DrawSet(1);
  EXPECT_TRUE(firstPaid[0] == BOMB || firstPaid[0] == MAGIC);  // the other two are still locked
  EXPECT_TRUE(firstPaid[1] == COMBO && firstPaid[2] == GEMS);

  // The second DrawSet(1) follows the weights and no longer the script. With LIFE a million times
  // as likely as the rest it is drawn twice, and then it is used up, so the third draw has to be
  // something else.
  for (auto& slot : Board::Instance()->gameData.tileContainerData) {
    slot.rewardContainer.probability = slot.rewardContainer.cupidIslandGiftType == LIFE ? 1e6f : 1;
  }
  const auto later = DrawSet(1);
  EXPECT_TRUE(later[0] == LIFE && later[1] == LIFE && later[2] != LIFE);
}

TEST(IslandTest, ATileCanBeRefilledAndPutBackAtOnce) {
  Player game;
  game.OpenMap(24);
  OpenBoard(game);
  const auto tile = Board::Instance()->boardTiles[0];
  const Vector3 place = tile->gameObject->LocalPosition();
  // Both moves are called with no step of the game between them, so the way back must not take a
  // half-finished move for the tile's place.
  tile->ObjectToCenterPosition();
  tile->ObjectToItsPosiiton();
  EXPECT_EQ(tile->gameObject->LocalPosition(), place);
  // A wrong scale is set on purpose; the static animation has to bring it back to 1.
  tile->cover->Parent()->SetLocalScale(2);
  Board::Instance()->tileAnimations->PlayStaticAnimation();
  game.Run(1);
  EXPECT_EQ(tile->cover->Parent()->LocalScale().x, 1);

  CupidIslandTileContainerData slot;
  slot.rewardContainer = Board::Instance()->GetRewardInTile();
  tile->SetContainerData(slot);
  size_t giftsLeft = tile->rewardHandler->GetGiftsData(tile->containerData.rewardContainer).size();
  EXPECT_GT(giftsLeft, 0u);
  // giftsLeft is above 0 before the call, so it can only become 0 if the callback has run by the
  // time the call returns and the container was emptied before it.
  tile->AfterClickShuffle([&] { giftsLeft = Board::Instance()->GetGift(tile->containerData.rewardContainer).size(); });
  EXPECT_EQ(giftsLeft, 0u);
}

TEST(IslandTest, ALaterBoardWinsOnceAndGoesOnAfterKills) {
  Player game;
  game.OpenMap(24);
  Board::CupidIslandDisplayCounter = 2;
  // A kill gives the game no chance to save on the way out, so what is found afterwards was stored
  // at the time of the pick.
  const auto comeBack = [&] {
    game.KillAndRestart();
    game.GoToMap();
    OpenBoard(game);
  };
  OpenBoard(game);
  EXPECT_FALSE(Pick(game).empty());
  comeBack();
  // Taken after the return. If the gift of the first pick were paid once more on leaving, the
  // comparison below would differ.
  const std::string paid = Player::Belongings();
  EXPECT_TRUE(Pick(game).empty());
  EXPECT_TRUE(Pick(game).empty());
  game.TapWhenShown("CupidIslandEventIAPPopup/Panel/Close");
  game.TapWhenShown(leave);
  game.Run(4);
  EXPECT_EQ(Player::Belongings(), paid);

  // Puts a paid set in without the shop. Its three picks are made after one kill and followed by
  // another, and then the tier must stand at 2, with the next set for sale.
  Island::Deliver({});
  game.Step();
  comeBack();
  for (int i = 0; i < 3; i++) Pick(game);
  comeBack();
  EXPECT_EQ(Board::CupidIslandEventCurrentTier(), 2);
  EXPECT_TRUE(game.CanTap(buy));
}

TEST(IslandTest, TimeThatRunsOutOnTheBoardEndsItOnLeaving) {
  Player game;
  game.OpenMap(24);
  OpenBoard(game);
  // The time runs out while the board is open, yet a pick must still win and the event must stay
  // until the board is left.
  game.MoveDate(TimeSpan::FromHours(49));
  game.Run(2);
  EXPECT_FALSE(Pick(game).empty());
  for (int set = 0; set < 2; set++) Island::Deliver({});
  game.Tap(leave);
  game.Run(1);
  EXPECT_FALSE(Island::Instance()->EventData);
  // Both unused sets must still be there, so they have to be counted; a mere flag would satisfy
  // the first call and fail the second.
  for (int set = 0; set < 2; set++) EXPECT_TRUE(Island::TakePaidSet());  // on the next island
}

TEST(IslandTest, LevelsFromAnotherDeviceWaitUntilTheBoardIsLeft) {
  Player game;
  game.OpenMap(24);
  OpenBoard(game);
  LevelPlayerPrefs::SetUnlock(50);
  // Raised while the board is open. The three picks and both closing taps have to go through
  // before the loading screen may come up.
  Qivas::OnLevelsUnlocked->Raise();
  for (int i = 0; i < 3; i++) Pick(game);
  game.TapWhenShown("CupidIslandEventIAPPopup/Panel/Close");
  game.TapWhenShown(leave);
  game.RunUntil([] { return !QivLoading::Instance()->IsSnowFlakeHidden(); });  // the map is laid out anew
}

TEST(IslandTest, APaidSetWithoutAPickIsForTheNextIsland) {
  Player game;
  game.OpenMap(24);
  PlayFreeSet(game);
  game.TapWhenShown(buy);
  game.RunUntil([] { return Board::Instance()->turnsLeft == 3; });
  // The set has been turned into turns but no tile is picked with it, so it must outlive both the
  // restart and the end of this island.
  game.Restart();
  game.WaitForTitle();
  game.MoveDate(TimeSpan::FromHours(49));
  game.GoToMap();
  game.RunUntil([] { return !Island::Instance()->EventData; });
  OpenBoard(game);
  for (int i = 0; i < 3; i++) Pick(game);
  WaitForBoard(game);
  // The new island's free set is used up by now and nothing was bought on it, so these three turns
  // are the ones carried over.
  EXPECT_EQ(Board::Instance()->turnsLeft, 3);
}

// The first flow covers the purchase, from the tap to the moment when the turns are there. The
// second begins with one free pick left and runs until the board is closed and no gift is owed, so
// it spans the pick, the leaving and the payment.
INTERRUPT(Island,
          {.name = "Purchase",
           .level = 24,
           .open = PlayFreeSet,
           .play =
               [](Player& game) {
                 game.Tap(buy);
                 game.RunUntil([] { return Board::Instance()->turnsLeft > 0; });
               },
           .record = Picks,
           .killsOnly = true},
          {.name = "LastPickOfASet",
           .level = 24,
           .open =
               [](Player& game) {
                 OpenBoard(game);
                 for (int i = 0; i < 2; i++) Pick(game);
               },
           .play =
               [](Player& game) {
                 Pick(game);
                 game.TapWhenShown("CupidIslandEventIAPPopup/Panel/Close");
                 game.TapWhenShown(leave);
                 game.RunUntil([] { return OwedGifts::All().empty(); });
               },
           .record = Picks});

}  // namespace
