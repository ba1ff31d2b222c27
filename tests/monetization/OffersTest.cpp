/*
 * The tests buy from offers on the map, in the shop, in dialogs and in the menu after a lost
 * level, and compare what the screen promises with what the player then holds. The map tests open
 * a map at a chosen level and move the date to start or end sales. The loser tests begin in level
 * 22, lose it and follow the help pack through payment, restart and the next loss. Gems are read
 * before and after a purchase, so the starting balance does not matter.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/shop/SeasonalPackManager.h"
#include "monetization/offers/IAPProductAdButton.h"
#include "monetization/offers/LevelFailedPurchasePack.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "play/GameSceneController.h"
#include "play/menus/LoseUI.h"
#include "services/store/LocalStore.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

namespace {

using Ids = BillingManager::Ids;

// The sale starts a minute in the past, so it is running as soon as it is added. The start is
// taken from the current time at each call, which lets a test add a second sale after moving the
// date. Two hours later it is over.
DailySale::Sale TenPercent() {
  return MakeShared<DailySale::SaleInfo>(10.0f, DailySale::Type::IN_APP_BONUS, DateTime::UtcNow().AddMinutes(-1), 1);
}

class OffersOnMapTest : public testing::Test {
 protected:
  void Open(int reached) {
    game.OpenMap(reached);
    game.Run(1);
  }
  std::string Text(const std::string& path) { return game.Get<QivText>(path)->Get(); }

  PlayedMap game;
};

// At level 9 a tap on the offer opens nothing that can be bought; at level 10 it does. The product
// is asked of the button before the tap, and the gems gained must equal what the billing tables
// hold for it.
TEST_F(OffersOnMapTest, TheMapAdvertisesAProductFromLevelTen) {
  Open(9);
  game.Tap("Right/Offer");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Panel/Buy"));
  LevelPlayerPrefs::SetMaxUnlockedLevel(10);
  // The map is not opened again after the level changes, so the button is switched off and on to
  // make it look at the new level.
  game.Find("Right/Offer")->SetActive(false);
  game.Find("Right/Offer")->SetActive(true);
  game.Run(1);
  const std::string product = game.Get<IAPProductAdButton>("Right/Offer")->GetProduct();
  const int before = ItemManager::Gems;
  game.Tap("Right/Offer");
  game.Run(1);
  game.Tap("Panel/Buy");
  game.Run(5);
  EXPECT_EQ(*ItemManager::Gems - before, BillingManager::GetRewardNumber(product, false)->Gold) << product;
}

TEST_F(OffersOnMapTest, TheLureOfTheOfferFollowsTheLanguage) {
  Open(12);
  // The cast matters because isalpha is undefined for negative char values. A Cyrillic letter
  // starts with a byte above 127, which is no letter in the C locale, so the first byte tells the
  // languages apart.
  const auto isEnglish = [&] { return std::isalpha(static_cast<unsigned char>(Text("Right/Offer/Time/Text").at(0))); };
  // An assertion, because the check after the change to Russian proves nothing unless the text
  // began in English.
  ASSERT_TRUE(isEnglish());
  TextStrings::Instance()->Initialize("RU");
  EXPECT_FALSE(isEnglish());
}

TEST_F(OffersOnMapTest, ASaleShowsWhatItAddsAndGivesIt) {
  Open(8);
  DailySale::AddActive(TenPercent());
  game.Tap("Tabs/Shop");
  game.Run(1.5);
  EXPECT_TRUE(game.Find("Content/Small/Before")->IsActiveInTree());
  EXPECT_EQ(Text("Content/Small/Discount/Percent"), "10%");
  EXPECT_EQ(Text("Content/Large/Discount/Percent"), "14%");  // it holds 4% more than usual anyway
  game.Run(5);
  // 2000 gems and 10% more make 2200, and the purchase below must bring the same number.
  EXPECT_EQ(Text("Content/Small/Count"), "2200");
  const int before = ItemManager::Gems;
  game.Tap("Content/Small");
  game.Run(4);
  EXPECT_EQ(*ItemManager::Gems - before, 2200);
}

// Two moments are tested: a sale that ends while the shop is open, and one that ends while the buy
// dialog is open. The shop falls back to its plain amount and gives that, while the dialog keeps
// the bonus it has shown. In both cases the player gets the number on the screen.
TEST_F(OffersOnMapTest, WhatIsShownIsGivenAlsoWhenTheSaleEndsMeanwhile) {
  Open(8);
  DailySale::ClearSale();
  DailySale::AddActive(TenPercent());
  game.Tap("Tabs/Shop");
  game.Run(6);
  // Returns the gems gained by pressing the button, with four seconds for the purchase to go
  // through.
  const auto buys = [&](const std::string& button) {
    const int before = ItemManager::Gems;
    game.Tap(button);
    game.Run(4);
    return *ItemManager::Gems - before;
  };
  game.MoveDate(TimeSpan::FromHours(2));
  game.Run(1);
  EXPECT_EQ(Text("Content/Small/Count"), "2000");
  EXPECT_EQ(buys("Content/Small"), 2000);
  DailySale::AddActive(TenPercent());
  BuyDialog::Instance()->BuyItem(Ids::GOLD_M, {});
  game.Run(1);
  EXPECT_FALSE(game.Find("ShopUI/Center/Sale")->IsActive());  // it would lie over the shop's name
  game.MoveDate(TimeSpan::FromHours(2));                      // the dialog goes on showing its bonus
  // 5000 gems and the 10% of the ended sale make 5500.
  EXPECT_EQ(buys("Panel/Buy"), 5500);
}

TEST_F(OffersOnMapTest, APackIsADealForAFewMinutes) {
  Open(8);
  // Opens the pack's dialog and returns its deal text. The wait of 1.2 seconds is short enough
  // that at the first look the close button cannot be tapped yet.
  const auto look = [&] {
    BuyDialog::Instance()->BuyItem(Ids::WELCOME_PACK, {});
    game.Run(1.2);
    return Text("QivPackDialogUI[Off]/Panel/Deal/Text");
  };
  const std::string first = look();
  EXPECT_FALSE(game.CanTap("QivPackDialogUI[Off]/Panel/Close"));
  game.Run(3);
  game.Tap("QivPackDialogUI[Off]/Panel/Close");
  game.Run(60);
  const std::string second = look();
  EXPECT_TRUE(game.CanTap("QivPackDialogUI[Off]/Panel/Close"));  // it is known by now
  // The two texts are read a little over 64 seconds apart (3 + 60 + 1.2), so the minutes must have
  // dropped by one. stoi takes the number at the head of the last seven characters and stops at
  // the first character that is no digit. A text shorter than seven characters, or a tail without
  // a leading number, would throw.
  EXPECT_EQ(std::stoi(first.substr(first.size() - 7)) - std::stoi(second.substr(second.size() - 7)), 1)
      << first << ", " << second;
  game.Tap("QivPackDialogUI[Off]/Panel/Buy");
  game.Run(4);
  EXPECT_TRUE(SeasonalPackManager::IsPackPurchased(PackType::WELCOME));
}

TEST_F(OffersOnMapTest, GiftsOnTheMapHoldTheChristmasPack) {
  Open(8);
  EXPECT_FALSE(game.CanTap("Left/Christmas/Gift"));
  game.SetDate(DateTime(2024, 12, 20, 12, 0, 0, DateKind::Utc));
  // The gift is looked for after a restart with the map opened anew, so this covers a game started
  // on that date, not a date that changes during play.
  game.Restart();
  Open(8);
  game.Tap("Left/Christmas/Gift");
  game.Run(1);
  EXPECT_EQ(Text("QivPackDialogUI[Off]/Panel/Title"), "Christmas Pack");
}

class OffersToLosersTest : public testing::Test {
 protected:
  // Reads the pack from the current scene controller at each call, since the tests start the level
  // anew between two looks.
  static std::string Offered() { return GameSceneController::Instance()->LoseUI->levelFailedPurchasePack->packId; }

  PlayedLevel game{22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(22); }}};
  // Members are initialised in the order of their declaration, so game has to stay above this
  // reference, which is taken from it.
  GameplayController& level = game.Controller();
  const Shared<LocalStore> store = Service<Store>::As<LocalStore>();
};

// The first tap on the help button buys the pack and the second uses it. The gain of 1000 gems,
// measured after both, shows that the pack was paid and given once. After the next loss a
// different pack is offered, as the first has been bought.
TEST_F(OffersToLosersTest, HelpForALostLevelBeginsItAnew) {
  game.Lose();
  game.GiveUp();
  EXPECT_EQ(Offered(), Ids::LEVEL_FAILED_PACK);
  const int gems = ItemManager::Gems;
  game.Tap("LoseMenu[Off]/Panel/Retry Help");
  game.RunUntil([&] { return game.CanTap("LoseMenu[Off]/Panel/Retry Help"); });
  game.Tap("LoseMenu[Off]/Panel/Retry Help");  // it is paid already
  game.RunUntil([&] { return game.CanShoot(); });
  EXPECT_EQ(*ItemManager::Gems - gems, 1000);
  game.Lose();
  game.GiveUp();
  EXPECT_EQ(Offered(), Ids::LEVEL_FAILED_PACK_2);
}

TEST_F(OffersToLosersTest, APaymentThatIsPutOffKeepsNobodyInTheLostLevel) {
  game.Lose();
  game.GiveUp();
  // The store keeps the request without an answer. Retry is tried about one second later and the
  // menu stays; after more than five seconds in all it starts the level. The wait matches the five
  // seconds for which billing holds back another purchase.
  store->HoldRequests();
  game.Tap("LoseMenu[Off]/Panel/Retry Help");
  game.Run(1);
  game.Tap("LoseMenu[Off]/Panel/Retry");
  game.Run(1);
  EXPECT_TRUE(game.CanTap("LoseMenu[Off]/Panel/Retry"));
  game.Run(5);
  game.Tap("LoseMenu[Off]/Panel/Retry");
  game.RunUntil([&] { return game.CanShoot(); });
}

TEST_F(OffersToLosersTest, AComboPackGivesTheBoostThatItShows) {
  const auto boosts = BoostManager::Instance();
  BoostDialogUI::Instance()->BoostButtonPressed(BoostType::Magic, nullptr);
  game.Run(1);
  const int before = boosts->GetBoostCount(BoostType::Magic);
  game.Tap("BoostDialogUI/Panel/Combo Pack");
  game.Run(5);
  // Three more of Magic show that the pack follows the boost for which the dialog was opened.
  EXPECT_EQ(boosts->GetBoostCount(BoostType::Magic) - before, 3);
}

}  // namespace
