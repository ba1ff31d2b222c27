/*
 * Opens the buy dialog on a played map and checks what it offers and what a purchase does.
 * BillingManager is created first and given a second, then each dialog is opened by product id and
 * operated through its buttons. Results are read from the gem count, the clock and the recorded
 * purchase source.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "economy/ItemManager.h"
#include "engine/app/Platform.h"
#include "engine/world/Time.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/QivBuyDialogUI.h"
#include "services/Services.h"
#include "services/store/LocalStore.h"
#include "ui/texts/QivText.h"

namespace {

using Ids = BillingManager::Ids;

class BuyDialogTest : public testing::Test {
 protected:
  BuyDialogTest() {
    game.OpenMap(8);
    BillingManager::Instance();
    game.Run(1);
  }
  PlayedMap game;
};

TEST_F(BuyDialogTest, OffersEachProductUnderItsNameAndPrice) {
  const struct {
    const char *sku, *title, *description, *price;
    bool hasBonus;
  } cases[] = {
      {Ids::GOLD_S, "Coins", "Get 2000 Coins", "$1.99", false},
      {Ids::GOLD_L, "Coins", "Get 10000 Coins", "$9.99", true},
      {Ids::LEVELUP_1, "Level Up", "Get infinite supply of powerups & breeze through the level!", "$0.99", false},
  };
  for (const auto& [sku, title, description, price, hasBonus] : cases) {
    // The empty options leave title and message to the product itself.
    const auto dialog = RefCast<QivBuyDialogUI>(BuyDialog::Instance()->BuyItem(sku, {}));
    game.Run(1);
    EXPECT_EQ(dialog->titleText->Get(), title) << sku;
    EXPECT_EQ(dialog->descriptionText->Get(), description) << sku;
    EXPECT_EQ(game.Get<QivText>("Panel/Buy/Label")->Get(), price) << sku;
    EXPECT_EQ(dialog->ribbon->IsActive(), hasBonus) << sku;
    game.Tap("Panel/Close");
    game.Run(1);
  }
}

TEST(ArabicPriceTest, ItBuysThoughItsLettersAreJoinedOnTheButton) {
  PlayedMap game({.prepare = [] {
    Platform::Profile().systemLanguage = "Arabic";
    // An Arabic sign makes the text on the button differ from the price as the store gives it, and
    // the purchase must not depend on the two being equal.
    Service<Store>::As<LocalStore>()->settings.sign = "ر.س. ";
  }});
  game.OpenMap(8);
  BillingManager::Instance();
  game.Run(1);
  const int before = ItemManager::Gems;
  BuyDialog::Instance()->BuyItem(Ids::GOLD_M, {});
  game.TapWhenShown("Panel/Buy");
  game.Run(5);
  EXPECT_EQ(ItemManager::Gems - before, 5000);
}

TEST_F(BuyDialogTest, ThePriceBuysAndTheClockGoesOn) {
  const int before = ItemManager::Gems;
  BuyDialog::Instance()->BuyItem(Ids::GOLD_M, {.title = {}, .message = {}, .stopTime = true, .source = "Test"});
  game.Run(1);
  // stopTime freezes the game's clock while the dialog is open, yet the dialog itself still reacts
  // to the tap. The purchase sets the scale back to 1.
  EXPECT_EQ(Time::Scale(), 0);
  game.Tap("Panel/Buy");
  game.Run(5);
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_EQ(ItemManager::Gems - before, 5000);
  EXPECT_EQ(BillingManager::Instance()->PurchaseSource(), "BuyDialog.Test");
}

}  // namespace
