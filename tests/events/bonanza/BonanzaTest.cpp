/*
 * Plays a timed event in which the coins burst in the newest level are paid on the next arrival at
 * the map, up to 2500 in one event. Coins go from the board into the manager, are kept with the
 * win and reach the player's gems on arrival. PopCoins stands at the start of that path and Arrive
 * measures its end, while WinWith sets the coins directly and needs no board. Further tests cover
 * levels given up or killed, the limit, the break between events and the key rush.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "analytics/LocalAnalytics.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/text/Text.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/timed/LevelNews.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/arrival/ShowAdPopup.h"
#include "play/gameplay/LevelResult.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"

namespace {

const std::string popup = "CoinBonanzaPopup[off]/Panel/";

CoinBonanzaManager& Bonanza() { return *CoinBonanzaManager::Instance(); }

// What the end of the newest level does.
void WinWith(int coins) {
  // Read before SetUnlock raises it, so the news tells of the level just won and not of the next
  // one.
  const int level = LevelPlayerPrefs::GetMaxUnlockedLevel();
  Bonanza().coinCollectedInLastLevel = coins;
  LevelNews{LevelNews::NewestWon, level, 3}.Tell();
  LevelPlayerPrefs::SetUnlock(level + 1);
}

class BonanzaTest : public testing::Test {
 protected:
  void Begin(int level = 47) {
    game.LetGreet("bonanza");
    game.OpenMap(level);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);  // the first one would ask to be broken
    game.RunUntil([&] { return game.CanTap(popup + "Play"); });
  }
  void StartLevel() {
    game.TapWhenShown(popup + "Play");
    game.TapWhenShown("Play Dialog/Popup/Panel/Play");
    game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
    game.Run(2);
  }
  // Bursts coin bubbles worth 20 each until atMost is reached and returns their sum. The limit is
  // checked before a bubble bursts: 20 takes one bubble, while 30 would take two and return 40.
  int PopCoins(int atMost = 1000) {
    int coins = 0;
    for (const auto& bubble : GameplayController::Instance()->BubbleBoard()->_bubbleList) {
      if (!bubble || bubble->special != BubbleSpecialIds::COIN || coins >= atMost) continue;
      bubble->KillSpecial();
      coins += 20;
    }
    game.Run(1.5);
    return coins;
  }
  // What the arrival pays.
  int Arrive(const std::function<void()>& go) {
    // The result is the whole change in gems from here until popupShowed is set, so it holds
    // whatever else is paid in between, not just the event's coins.
    const int before = ItemManager::Gems;
    ShowAdPopup::SetTime("AnyPopup");  // no offer greets the player
    go();
    game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
    return ItemManager::Gems - before;
  }
  int WinLevel() {
    PlayedLevel::ReachGoal();
    game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
    return Arrive([&] {
      game.TapWhenShown("WinMenu/Panel/Next");
      game.WaitForCurtain();
    });
  }

  PlayedMap game;
};

TEST_F(BonanzaTest, CoinsOfTheNewestLevelArePaidOnTheMapOnce) {
  Begin();
  EXPECT_EQ(LiveEventManager::GetLiveEventParameterNamesForAnalytics(), "+CoinBonanza");
  StartLevel();
  const int coins = PopCoins();
  EXPECT_TRUE(coins >= 40 && coins <= 100) << coins;
  EXPECT_EQ(game.Get<RichText>("Warnings/Safe/Coins/Count")->text, std::to_string(coins));
  EXPECT_EQ(WinLevel(), coins);
  EXPECT_EQ(Arrive([&] { game.ComeBackFrom(3); }), 0);
  game.Restart();
  game.GoToMap();
  game.TapWhenShown("Right/Bonanza");
  EXPECT_EQ(game.Get<RichText>(popup + "Bar/Label")->text, std::to_string(coins) + "/2500");
}

TEST_F(BonanzaTest, TheNextCoinFindsTheCounterInItsPlace) {
  Begin();
  StartLevel();
  // One bubble brings up the counter. Its place is then compared after each step while the others
  // burst, so a slide is caught even if it ends in the same spot.
  PopCoins(20);
  const auto counter = game.Find("Warnings/Safe/Coins");
  const Vector2 place = counter->AnchoredPosition();
  game.afterEachStep = [&] { EXPECT_EQ(counter->AnchoredPosition(), place); };
  PopCoins();
}

TEST_F(BonanzaTest, AnEventThatEndsInMidLevelStillPaysAndTheNextComesADayLater) {
  Begin();
  StartLevel();
  const int coins = PopCoins();
  game.MoveDate(TimeSpan::FromHours(3));
  EXPECT_EQ(WinLevel(), coins);
  EXPECT_FALSE(game.Find("Right/Bonanza")->IsActive());
  // The hours add up: 22 are too early, and 2 more make the full day.
  for (const auto& [hours, starts] : {std::pair{22, false}, {2, true}}) {
    game.MoveDate(TimeSpan::FromHours(hours));
    Arrive([&] { game.ComeBackFrom(3); });
    EXPECT_EQ(Bonanza().IsEventLive(), starts);
  }
}

TEST_F(BonanzaTest, ALevelThatIsGivenUpPaysNothingAlsoWhenTheEventHasEndedInIt) {
  Begin();
  StartLevel();
  WinLevel();
  game.TapWhenShown("Play Dialog/Popup/Panel/Play");
  game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  game.Run(2);
  ASSERT_GT(PopCoins(), 0);
  // The event is over by now, which in the test above does not stop the payout. Here the level is
  // left without a win, so its coins are lost.
  game.MoveDate(TimeSpan::FromHours(3));
  const auto giveUp = [&] {
    MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
    game.WaitForCurtain();
  };
  EXPECT_EQ(Arrive(giveUp), 0);
}

TEST_F(BonanzaTest, WhoLeavesByTheSettingsGetsWhatHasBurstBehindThem) {
  Begin();
  StartLevel();
  game.Tap("HUD/Settings");
  game.Run(1);
  PlayedLevel::ReachGoal();
  const int coins = PopCoins();
  ASSERT_GT(coins, 0);
  const auto leave = [&] {
    game.Tap("Setting/Panel/Exit");
    game.WaitForCurtain();
  };
  // The first-win gems are credited on this way out and belong to the difference. WinLevel
  // measures from the win screen on and does not see them.
  EXPECT_EQ(Arrive(leave), coins + LevelResult::FIRST_WIN_GEMS);
}

TEST_F(BonanzaTest, WhatTheWinScreenHasMultipliedOutlivesAKill) {
  Begin();
  StartLevel();
  const int coins = PopCoins();
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  // Adds twice the coins to those already won, so 60 would become 180. The kill follows one step
  // later, and the next arrival has to pay the whole sum.
  CoinBonanzaManager::Instance()->RaiseWonCoins(2 * coins);
  game.Step();
  game.KillAndRestart();
  game.WaitForTitle();
  EXPECT_EQ(Arrive([&] { game.ReturnToMap(); }), 3 * coins);
}

TEST_F(BonanzaTest, PaysUpToItsLimitAndEnds) {
  Begin();
  game.TapWhenShown(popup + "Close");
  // 2400 fits under the limit of 2500, an arrival without new coins pays nothing, and of the next
  // 300 just the missing 100 are paid. That ends the event.
  for (const auto& [coins, paid] : {std::pair{2400, 2400}, {0, 0}, {300, 100}}) {
    WinWith(coins);
    EXPECT_EQ(Arrive([&] { game.ComeBackFrom(3); }), paid);
  }
  EXPECT_FALSE(Bonanza().eventData);
  game.Restart();
  EXPECT_FALSE(Bonanza().IsEventLive());
}

TEST_F(BonanzaTest, TheNextEventPaysAsMuchAgain) {
  Begin();
  for (int event = 1; event <= 2; event++) {
    game.TapWhenShown(popup + "Close");
    WinWith(2500);
    EXPECT_EQ(Arrive([&] { game.ComeBackFrom(3); }), 2500) << event;
    // 27 hours get past the break after a finished event, so the return to the map can start the
    // next one with a fresh limit.
    game.MoveDate(TimeSpan::FromHours(27));
    game.ComeBackFrom(3);
  }
}

TEST_F(BonanzaTest, CoinsOfAnOldVersionCountTwentyfold) {
  Begin();
  game.Run(3);
  // 7 old coins become 7 * 20 = 140 when the mark is missing at the start.
  Bonanza().eventData->LevelCoinsMap.Set(48, 7);
  Bonanza().SaveLocal();
  Preferences::Delete("IsUserCoinMultiplied");
  game.Restart();
  game.WaitForTitle();
  EXPECT_EQ(Bonanza().TotalCoinsCollected, 140);
}

TEST_F(BonanzaTest, NeverRunsTogetherWithAKeyRush) {
  Begin(128);
  const auto keys = LiveEventManager::Instance();
  LocalAnalytics::Instance()->LocalData()->NumUniqueDays = 10;
  // The bonanza is running, so the key rush must not start. After 27 hours the roles change: the
  // key rush starts, and the next arrival must not begin a bonanza.
  keys->CheckForEvent();
  EXPECT_FALSE(keys->IsEventLive());
  game.MoveDate(TimeSpan::FromHours(27));
  game.RunUntil([&] { return game.CanTap("Play Dialog/Popup/Panel/Play"); });  // its popup has closed by itself
  LocalAnalytics::Instance()->LocalData()->NumUniqueDays = 11;
  keys->CheckForEvent();
  ASSERT_TRUE(keys->IsEventLive());
  Arrive([&] { game.ComeBackFrom(3); });
  EXPECT_FALSE(Bonanza().IsEventLive());
}

INTERRUPT(Bonanza, {.name = "WonCoins",
                    .level = 47,
                    .prepare = [](Player& game) { game.LetGreet("bonanza"); },
                    .open =
                        [](Player& game) {
                          game.TapWhenShown(popup + "Close");
                          game.Run(2);
                        },
                    .play =
                        [](Player& game) {
                          WinWith(60);
                          game.ComeBackFrom(3);
                          // Waits for the gift to fly before waiting for the owed gifts to run
                          // out, as that list may also be empty before the payout has begun.
                          game.RunUntil([] { return GiftUI::Instance()->IsAnythingFlying(); });
                          game.RunUntil([] { return OwedGifts::All().empty(); });
                        },
                    .gain = "coins +60, level +1",
                    .record = [] { return std::to_string(Bonanza().TotalCoinsCollected); }});

}  // namespace
