/*
 * Checks what greets a player who arrives on the map, and in which order: popups, offers, gifts,
 * ads and warnings. An arrival is started by ComeBackFrom or by calling ShowPopup, and
 * popupShowed, read through IsOver, tells when it has run its course. Most tests let the first
 * arrival finish, stage a situation in the singletons and then arrive again. Time, chance, store
 * and network are set by hand, so that the outcome does not depend on them.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/shop/DailySale.h"
#include "engine/base/Random.h"
#include "engine/net/Reachability.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapFlow.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "map/world/LevelSelectController.h"
#include "rewards/GiftReward.h"
#include "rewards/GiftUI.h"
#include "rewards/ReasonLabel.h"
#include "services/ads/LocalAds.h"
#include "services/store/LocalStore.h"
#include "services/web/LocalWebServers.h"
#include "ui/panels/FrostOverlay.h"

namespace {

class ArrivalTest : public testing::Test {
 protected:
  static ShowAdPopup& Map() { return *ShowAdPopup::Instance(); }
  static bool IsOver() { return Map().popupShowed; }
  static size_t AdsShown() { return Service<Ads>::As<LocalAds>()->Calls("Show").size(); }

  PlayedMap game;
};

TEST_F(ArrivalTest, ThePopupOfAWagerWaitsForGiftsAndKeepsTheRestWaiting) {
  game.OpenMap(45);
  game.RunUntil(IsOver);
  const int gems = ItemManager::Gems;
  GiftUI::Instance()->AddGiftToPending({MakeShared<GiftReward>(GiftType::GEMS, 30, ReasonLabel::Testing)});
  const auto wager = MakeShared<WagerEventData>(5, 2, 100);
  wager->MaxLevel = 5;
  wager->IntroShowed = true;
  wager->StartTime = WagerEventManager::Now().AddDays(-4);
  // The wager ended yesterday and its intro counts as shown, so the arrival has the end of an
  // event to announce and not its beginning.
  wager->EndTime = WagerEventManager::Now().AddDays(-1);
  WagerEventManager::Instance()->EventData = wager;
  game.ComeBackFrom(7);
  EXPECT_FALSE(PaginationTabController::Instance()->TapAllowed);
  game.RunUntil([&] { return game.CanTap("WagerEventPopup/Panel/Close"); });
  // The popup can be closed by now, and the 30 gems must already have been booked: the gift comes
  // first.
  EXPECT_EQ(*ItemManager::Gems, gems + 30);
  game.Run(3);
  EXPECT_FALSE(IsOver());
  game.Tap("WagerEventPopup/Panel/Close");
  game.RunUntil(IsOver);
  EXPECT_TRUE(PaginationTabController::Instance()->TapAllowed);
}

TEST_F(ArrivalTest, TheFirstGoldPinIsExplainedOnce) {
  game.OpenMap(3);
  LevelPlayerPrefs::SetFirstPinStatus(3, true);
  game.ComeBackFrom(3);
  MapFlow::NeedShowPlayDialog = true;
  game.RunUntil([&] { return game.CanTap("FirstPinMessagePopup/Panel/Okay"); });
  EXPECT_FALSE(MapFlow::NeedShowPlayDialog);
  EXPECT_FALSE(*MapFlow::FinishedMoveSquirrelIcon);  // the map stands still behind it
  game.Run(3);
  EXPECT_FALSE(game.Find("FirstPinAnimation"));
  game.Tap("FirstPinMessagePopup/Panel/Okay");
  game.RunUntil([&] { return game.Find("FirstPinAnimation") != nullptr; });
  game.RunUntil([] { return *MapFlow::FinishedMoveSquirrelIcon; });
  game.ComeBackFrom(3);
  game.RunUntil(IsOver);
  EXPECT_FALSE(game.Find("FirstPinMessagePopup"));
}

TEST_F(ArrivalTest, ItsPopupWaitsForWhatAQuickPlayerHasOpened) {
  game.OpenMap(13);
  game.RunUntil(IsOver);
  game.ComeBackFrom(13);
  game.Tap("Guides/Settings");
  game.Run(4);
  EXPECT_FALSE(game.Find("QivPackDialogUI[Off]/Panel"));
  game.Tap("Setting/Panel/Close");
  game.RunUntil([&] { return game.CanTap("QivPackDialogUI[Off]/Panel/Close"); });
}

TEST_F(ArrivalTest, TheBackKeyClosesThePopupInFrontWhenAPageHasOpenedBehindIt) {
  game.OpenMap(12);
  game.RunUntil(IsOver);
  game.Tap("Guides/Settings");
  game.Run(1);
  // The page is changed by a call, behind the open settings. One press of the back key must then
  // close the settings and leave the shop open.
  PaginationTabController::Instance()->GoToPage(TABS::SHOP);
  game.Run(1);
  game.PressBack();
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Setting/Panel/Close"));
  EXPECT_TRUE(PaginationTabController::Instance()->IsStoreOpen());
}

TEST_F(ArrivalTest, TheNextLevelsDialogWaitsOnTheMapPage) {
  game.OpenMap(4);
  game.ComeBackFrom(4);
  LevelSelectController::ShowPlayDialog(5);
  game.RunUntil(IsOver);
  game.Tap("Tabs/Shop");
  // Asked right after the tap, without running the game on, to catch the moment in which the old
  // page is still moving.
  EXPECT_FALSE(game.CanTap("Counters/Lives") || game.CanTap("Guides/Play"));  // while the map slides away
  game.Run(6);
  EXPECT_FALSE(game.CanTap("Play Dialog/Popup/Panel/Play"));
  game.Tap("Tabs/World");
  game.RunUntil([&] { return game.CanTap("Play Dialog/Popup/Panel/Play"); });
}

TEST_F(ArrivalTest, TheFreePiggyBankIsBrokenBeforeAnythingElse) {
  game.OpenMap(13);
  game.RunUntil(IsOver);
  // Meant to fill the bank whatever it holds. The check that follows makes sure that the free
  // breaking is really due, or the rest would prove nothing.
  GoldPiggyBankManager::Instance()->AddCoins(100000);
  ASSERT_TRUE(GoldPiggyBankManager::Instance()->TutorialAvailable());
  game.ComeBackFrom(5);
  game.Run(5);
  EXPECT_FALSE(IsOver());
  game.Tap("Left/Piggy Bank");
  game.RunUntil([&] { return game.CanTap("Panel/Break/Unlocked"); });
  game.Run(0.5);
  game.Tap("Panel/Break/Unlocked");
  game.RunUntil(IsOver);
  EXPECT_GE(*ItemManager::Gems, 500);
}

TEST_F(ArrivalTest, TheWelcomePackIsOfferedAtItsLevels) {
  game.OpenMap(13);
  game.RunUntil(IsOver);
  EXPECT_FALSE(game.Find("QivPackDialogUI[Off]/Panel"));
  game.ComeBackFrom(13);
  game.RunUntil([&] { return game.CanTap("QivPackDialogUI[Off]/Panel/Close"); });
  game.Tap("QivPackDialogUI[Off]/Panel/Close");
  // Who turns it down is asked for an ad instead, once.
  game.RunUntil([&] { return game.CanTap("AdsRequestUI/Watch"); });
}

TEST(ShutStoreTest, IsReachedAgainByAnArrivalThatSaysNothing) {
  // The store has to be shut before the game starts, so this test makes its own game with a
  // prepare step instead of using the one in the fixture.
  PlayedMap game({.prepare = [] { Service<Store>::As<LocalStore>()->settings.isReachable = false; }});
  game.LetGreet("purchase offer");
  game.OpenMap(10);
  game.Run(3);
  ShowAdPopup::Instance()->ShowPopup();
  game.Run(1);
  EXPECT_FALSE(FrostOverlay::IsAnyPopupOpen());
  Service<Store>::As<LocalStore>()->settings.isReachable = true;
  // The store can be reached again, but this arrival still shows nothing; it only gives the game
  // the occasion to connect. The offer comes with the third call, after four seconds in which the
  // connection can be made.
  ShowAdPopup::Instance()->ShowPopup();
  game.Run(4);
  EXPECT_FALSE(FrostOverlay::IsAnyPopupOpen());
  ShowAdPopup::Instance()->ShowPopup();
  game.RunUntil(
      [&] { return game.CanTap("QivBuyDialogUI[Off]/Panel/Buy") || game.CanTap("QivPackDialogUI[Off]/Panel/Buy"); });
}

TEST_F(ArrivalTest, ASaleOpensTheShopOnceInTenMinutes) {
  game.OpenMap(12);
  game.RunUntil(IsOver);
  DailySale::AddActive(MakeShared<DailySale::SaleInfo>(20, DailySale::Type::IN_APP_BONUS, DateTime::UtcNow(), 5));
  const auto opensShop = [&] {
    // Fixes the next random number at 0. It is set again for each arrival, since a draw uses it
    // up.
    Random::Next({0});  // or he would seldom hear of it
    Map().ShowPopup();
    game.Run(1);
    const bool isOpen = PaginationTabController::Instance()->IsStoreOpen();
    // Back to the map, or the shop would still be open from last time and the next answer would be
    // true without a sale having opened it.
    game.TapWhenShown("Tabs/World");
    game.Run(1);
    return isOpen;
  };
  EXPECT_TRUE(opensShop());
  EXPECT_FALSE(opensShop());
  // The second arrival came a few seconds after the first and stayed quiet. Eleven minutes more
  // put the third one past the ten.
  game.MoveDate(TimeSpan::FromMinutes(11));
  EXPECT_TRUE(opensShop());
}

TEST_F(ArrivalTest, AnAdEndsAnArrivalNowAndThen) {
  game.OpenMap(12);
  game.RunUntil(IsOver);
  EXPECT_EQ(AdsShown(), 0);  // right after the start
  game.Run(120);
  // Seeding fixes the draws that follow, so that the ad comes in every run. The next return
  // follows shortly after that ad and must leave the count at 1.
  Random::Seed(5);
  game.ComeBackFrom(5);
  game.RunUntil(IsOver);
  game.Run(1);
  EXPECT_EQ(AdsShown(), 1);
  EXPECT_EQ(ShowAdPopup::AdViewCount, 1);
  game.ComeBackFrom(5);
  game.RunUntil(IsOver);
  game.Run(1);
  EXPECT_EQ(AdsShown(), 1);
}

TEST_F(ArrivalTest, WhoPlaysOfflineIsToldSoOnceADay) {
  game.OpenMap(12);
  game.RunUntil(IsOver);
  Reachability::Set(NetworkKind::None);
  Service<WebServers>::As<LocalWebServers>()->SetSiteDelay(-1);
  const auto warnings = [&] {
    int count = 0;
    // Five attempts, two minutes apart, so that a missing warning is not just a matter of too
    // little time between them. One warning in five is expected, and one again when the date has
    // moved on by a day.
    for (int ads = 0; ads < 5; ads++) {
      game.Run(120);
      Map().ShowAdvertisement("Map");
      game.Run(1);
      if (!game.CanTap("InternetWarningPopup[Off]/Panel/Okay")) continue;
      game.Tap("InternetWarningPopup[Off]/Panel/Okay");
      count++;
    }
    return count;
  };
  EXPECT_EQ(warnings(), 1);
  game.MoveDate(TimeSpan::FromDays(1));
  EXPECT_EQ(warnings(), 1);
}

}  // namespace
