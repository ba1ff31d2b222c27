/*
 * Takes the piggy bank from filling to payout, partly through the manager and the store directly
 * and partly by tapping the map and its popups as a player would. Most tests first give the bank a
 * known content with CreateNewPiggyBank and AddCoins and then go to the map, where the icon and
 * the popups are looked for by their paths. What comes of it is read back as gems, as the text of
 * Holds, and as what can be seen or tapped. The last test begins with a won level instead, so that
 * the coins come in by play.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/PiggyBankCoinEffectUI.h"
#include "engine/world/Scenes.h"
#include "map/MapGameSceneTransitioner.h"
#include "monetization/store/BillingManager.h"
#include "services/Services.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "services/store/LocalStore.h"

namespace {

// Asks for the instance anew at each use, so that no test carries a pointer to it across
// game.Restart().
Ref<GoldPiggyBankManager> Bank() { return GoldPiggyBankManager::Instance(); }

// Puts both numbers into one text, so that a single comparison covers the content and the size: 60
// coins in a bank of 4000 give "60/4000".
std::string Holds() {
  return std::to_string(Bank()->CollectedCoin()) + "/" + std::to_string(Bank()->MaxCoinToCollect());
}

// The player knows the piggy bank and comes to the map.
class PiggyBankOnMapTest : public testing::Test {
 protected:
  // Stops short of the map on purpose: each test can still fill the bank or move the date before
  // it goes there itself.
  PiggyBankOnMapTest() {
    game.WaitForTitle();
    LevelPlayerPrefs::SetMaxUnlockedLevel(13);
    game.SeeGreetings();
  }
  // False for an object that does not exist as well as for one that is not active in the tree, so
  // a negative check does not tell the two apart.
  bool IsShown(const std::string& path) const {
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }

  PlayedMap game;
};

TEST_F(PiggyBankOnMapTest, HalfFullItIsBoughtAndPaysWhatItHolds) {
  // Holds 2500 of 4000 coins, so a payment of the full size would be noticed.
  Bank()->CreateNewPiggyBank(2500, 4000, false);
  game.GoToMap();
  game.TapWhenShown("Left/Piggy Bank");
  game.TapWhenShown("PiggyBankPopup[Off]/Panel/Info");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("PiggyBankPopup[Off]/Panel/Break/Unlocked"));  // it lies where the help's button is
  game.Tap("PiggyBankHelpScreenUI[Off]/Panel/Okay");
  game.TapWhenShown("PiggyBankPopup[Off]/Panel/Break/Unlocked");
  // Compares the whole balance and not a difference, which counts on the player having no gems
  // before.
  game.RunUntil([] { return ItemManager::Gems == 2500; });
  EXPECT_EQ(Holds(), "0/4000");
  game.Run(1);
  EXPECT_FALSE(IsShown("PiggyBankPopup[Off]"));
}

// Three purchases of one bank: at 3000 coins the payment is deferred, at 3500 it is cancelled, at
// 4000 it is paid. The deferred one comes through after the restart and has to bring the 3000 that
// were on offer then, not the 60 that are in the bank by now. That makes 4000 + 3000 = 7000 gems,
// with the 60 untouched.
TEST_F(PiggyBankOnMapTest, ALatePaymentBringsWhatWasOnOfferAndLeavesTheNextBankWhole) {
  Bank()->CreateNewPiggyBank(0, 4000, false);
  Bank()->AddCoins(3000);
  game.RunUntil(BillingManager::IsBillingConnected);
  const auto store = Service<Store>::As<LocalStore>();
  const auto buy = [&](LocalStore::Payment payment) {
    // The outcome is a setting of the store and stays until it is changed, so it has to be set
    // before the purchase that it is meant for.
    store->settings.payment = payment;
    BillingManager::Instance()->Purchase(ProductIds::PIGGY_BANK, "Test");
    game.Run(6);
  };
  buy(LocalStore::Payment::Deferred);
  Bank()->AddCoins(500);
  buy(LocalStore::Payment::Cancelled);
  Bank()->AddCoins(500);
  buy(LocalStore::Payment::Paid);
  EXPECT_EQ(Holds(), "0/4000");
  Bank()->AddCoins(60);
  game.Restart();  // meanwhile somebody pays
  game.RunUntil(BillingManager::IsBillingConnected);
  game.GoToMap();
  game.Run(4);
  EXPECT_EQ(*ItemManager::Gems, 7000);
  EXPECT_EQ(Holds(), "60/4000");
}

// Unlike above, the late payment arrives here in the running game, and coins have come in between
// the purchase and the payment. These must neither be paid out nor vanish with the old bank.
TEST_F(PiggyBankOnMapTest, WhatComesInBeforeALatePaymentIsInTheNextBank) {
  game.RunUntil(BillingManager::IsBillingConnected);
  game.GoToMap();
  const auto store = Service<Store>::As<LocalStore>();
  store->settings.payment = LocalStore::Payment::Deferred;
  for (const bool isVault : {false, true}) {
    const int paid = isVault ? 4000 : 2000;
    // A plain bank is bought half full for 2000, while the one that becomes a vault has to be full
    // with 4000 of 4000.
    Bank()->CreateNewPiggyBank(paid, 4000, false);
    if (isVault) {
      Bank()->ShowVaultIntro();
      Bank()->AddCoins(1000);  // the vault keeps what goes beyond its prize
    }
    BillingManager::Instance()->Purchase(isVault ? ProductIds::PIGGY_VAULT_A : ProductIds::PIGGY_BANK, "Test");
    game.Run(6);
    // The vault held 4000 + 1000 coins when it was bought. Only the 1900 that follow may show in
    // the next bank, so the 1000 beyond the prize are not carried over.
    Bank()->AddCoins(1900);
    // The second round starts with the gems of the first, so the payment is measured from here.
    const int before = ItemManager::Gems;
    store->PayDeferred();
    game.RunUntil([&] { return ItemManager::Gems == before + paid; });
    EXPECT_EQ(Holds(), "1900/4000");
  }
}

// Nobody taps the icon here: 61 minutes after the bank is full, the popup opens by itself on the
// map, and Not Now is on it.
TEST_F(PiggyBankOnMapTest, WhoTurnsTheLastOfferDownLosesTheBankForADay) {
  Bank()->CreateNewPiggyBank(0, 4000, false);
  Bank()->AddCoins(4000);
  game.MoveDate(TimeSpan::FromMinutes(61));
  game.GoToMap();
  game.TapWhenShown("PiggyBankPopup[Off]/Panel/Not Now");
  game.Run(1);
  EXPECT_FALSE(GoldPiggyBankManager::IsUnlocked());
  EXPECT_FALSE(IsShown("Left/Piggy Bank"));
}

TEST_F(PiggyBankOnMapTest, WhoTakesTheLastOfferHasTheNextBankAtOnce) {
  Bank()->CreateNewPiggyBank(0, 4000, false);
  Bank()->AddCoins(4000);
  game.MoveDate(TimeSpan::FromMinutes(61));
  game.GoToMap();
  game.TapWhenShown("PiggyBankPopup[Off]/Panel/Break/Unlocked");
  game.RunUntil([] { return ItemManager::Gems == 4000; });
  game.Run(1);
  EXPECT_FALSE(IsShown("PiggyBankPopup[Off]"));
  EXPECT_TRUE(GoldPiggyBankManager::IsUnlocked());
}

// The popup is already open when the hour passes. Not Now has to be missing first and then appear
// in it, since this button is what tells the last offer from an ordinary visit.
TEST_F(PiggyBankOnMapTest, TheLastOfferComesAlsoWhileThePlayerLooksAtTheBank) {
  Bank()->CreateNewPiggyBank(0, 4000, false);
  Bank()->AddCoins(4000);
  game.GoToMap();
  game.TapWhenShown("Left/Piggy Bank");
  game.Run(1);
  EXPECT_FALSE(IsShown("PiggyBankPopup[Off]/Panel/Not Now"));
  game.MoveDate(TimeSpan::FromMinutes(61));
  game.TapWhenShown("PiggyBankPopup[Off]/Panel/Not Now");
  EXPECT_FALSE(GoldPiggyBankManager::IsUnlocked());
}

// A full bank and the end of a level make the vault: the size doubles from 4000 to 8000 and the
// coins stay. Breaking it pays the 4000, and what follows is an ordinary bank again.
TEST_F(PiggyBankOnMapTest, AFullBankBecomesAVaultAfterALevel) {
  Bank()->CreateNewPiggyBank(0, 4000, false);
  Bank()->AddCoins(4000);
  Bank()->OnLevelEnd();
  game.GoToMap();
  game.TapWhenShown("PiggyVaultTutorial/Info/Panel/Okay");
  game.TapWhenShown("PiggyVaultTutorial/Panel/Okay");
  EXPECT_EQ(Holds(), "4000/8000");
  game.TapWhenShown("PiggyVaultPopup/Panel/Break");
  game.RunUntil([] { return ItemManager::Gems == 4000; });
  EXPECT_EQ(Holds(), "0/4000");
  EXPECT_FALSE(Bank()->IsVaultActive());
}

TEST_F(PiggyBankOnMapTest, AsAVaultItAsksNoMoreForTheSameCoins) {
  const auto& listed = Service<Store>::As<LocalStore>()->settings.products;
  EXPECT_LE(listed["piggy_vault_a"].price, listed["piggy_bank"].price);
  EXPECT_LT(listed["piggy_vault_b"].price, 2 * listed["piggy_bank"].price);  // for twice as many
}

TEST_F(PiggyBankOnMapTest, ThePhoneRemindsOfAFullBankUntilItIsBroken) {
  // Waits 12 seconds so that a change made just before can reach the list, then counts by title. A
  // count also shows a reminder that was posted twice, which a search would miss.
  const auto reminders = [&] {
    game.Run(12);
    const auto all = Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications();
    return std::ranges::count(all, "Your Piggy Bank is filled up!", &LocalNotificationCenter::Posted::title);
  };
  game.Run(30);  // all reminders are planned afresh
  Bank()->CreateNewPiggyBank(0, 4000, false);
  Bank()->AddCoins(4000);
  EXPECT_EQ(reminders(), 1);
  // An empty bank in place of the full one has to take the planned reminder away.
  Bank()->CreateNewPiggyBank(0, 4000, false);
  EXPECT_EQ(reminders(), 0);
}

// The first bank holds 500 coins. When the coin effect begins it has 460, and the last 40 must be
// in by the time Next can be tapped, so no coins are outstanding once the player may leave the
// result.
TEST(PiggyBankPlayTest, TheFirstBankFillsBeforeTheResultAndIsBrokenOnTheMap) {
  PlayedLevel game{12};
  LevelPlayerPrefs::SetMaxUnlockedLevel(12);
  PlayedLevel::ReachGoal();
  const auto effect = PiggyBankCoinEffectUI::Instance();
  game.RunUntil([&] { return effect->IsEffectInProgress; });
  EXPECT_EQ(Holds(), "460/500");
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  EXPECT_FALSE(effect->IsEffectInProgress);
  EXPECT_EQ(Holds(), "500/500");

  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.RunUntil([&] { return game.CanTap("Left/Piggy Bank") && game.Find("Piggy Bank/Hand")->IsActiveInTree(); });
  const int gems = ItemManager::Gems;
  game.Tap("Left/Piggy Bank");
  game.Run(1);
  // This bank cannot be declined: Close does not react, and the back button must leave the popup
  // open too, or the tap on Break below would find nothing.
  EXPECT_FALSE(game.CanTap("PiggyBankPopup[Off]/Panel/Close"));
  game.PressBack();
  game.Run(1);
  game.Tap("PiggyBankPopup[Off]/Panel/Break/Unlocked");
  game.RunUntil([&] { return ItemManager::Gems == gems + 500; });
  EXPECT_EQ(Holds(), "0/4000");
}

}  // namespace
