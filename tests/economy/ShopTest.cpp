/*
 * Plays the gem shop as a player meets it: from the counter, over a level, from the footer tab,
 * and from a dialog that lacks gems. Each purchase is made by a tap on a product and judged by the
 * gems gained and by the source it is reported with. The source joins the scene, the shop and the
 * place that opened it, and it is cleared when the shop closes. One test stands apart from the
 * fixture because the store has to be out of reach before the game starts.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/GlobalData.h"
#include "core/Constants.h"
#include "economy/BoostType.h"
#include "economy/ItemManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/shop/ShopUI.h"
#include "engine/world/Scenes.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/InAppItem.h"
#include "popups/PopupCanvas.h"
#include "popups/QivDialog.h"
#include "services/store/LocalStore.h"
#include "ui/texts/QivText.h"

namespace {

class ShopTest : public testing::Test {
 protected:
  ShopTest() {
    game.OpenMap(8);
    game.Run(1);
  }
  // The gems that a tap on the product brings, and the place that the purchase is reported with.
  std::string Buy(const std::string& product) {
    // Only the difference is reported, so the result doesn't depend on gems from earlier
    // purchases.
    const int before = ItemManager::Gems;
    game.Tap("Products/Content/" + product);
    // Payment and delivery take a while; the source is read after them, while the shop is still
    // open.
    game.Run(4);
    const int bought = ItemManager::Gems - before;
    return std::to_string(bought) + " " + BillingManager::Instance()->PurchaseSource();
  }
  static const std::string& Source() { return ShopUI::Instance()->ShopSource; }

  PlayedMap game;
};

TEST_F(ShopTest, SellsOnTheMapAndOverALevel) {
  game.Tap("Counters/Gems");
  game.Run(1);
  EXPECT_EQ(game.Get<QivText>("Content/Small/Buy/Price")->Get(), "$1.99");
  EXPECT_EQ(Buy("Small"), "2000 Map.Shop");
  game.PressBack();
  game.Run(1);
  // The second argument becomes the last part of the source, as in Map.Shop.SaleButton.
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "SaleButton");
  game.Run(1);
  EXPECT_EQ(Source(), "Map.Shop.SaleButton");
  game.PressBack();
  game.Run(1);

  GlobalData::Level = 7;
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  game.WaitForCurtain();
  // Over a level the same popup reports Game instead of Map as its first part.
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "Life");
  game.Run(1);
  EXPECT_EQ(Buy("Medium"), "5000 Game.Shop.Life");
  game.Tap("ShopUI/Center/Close");
  game.Run(1);
  EXPECT_EQ(Source(), "");
  EXPECT_FALSE(ShopUI::Instance()->gameObject->IsActive());

  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.WaitForCurtain();
  game.Run(1);
  game.Tap("Tabs/Shop");
  game.Run(1);
  // Opened by the footer tab the shop is a page of its own, so the source has neither a scene
  // before it nor a place after it.
  EXPECT_EQ(Buy("Small"), "2000 Shop");
}

TEST_F(ShopTest, EachOfferIsWhole) {
  game.Tap("Counters/Gems");
  game.Run(1);
  const auto offers = Scenes::FindAll<InAppItem>();
  // Without this check an empty list would let the loop pass without testing anything.
  EXPECT_FALSE(offers.empty());
  for (const auto& offer : offers) {
    const std::string& id = offer->productId;
    EXPECT_TRUE(BuyDialog::GetItemIcon(id)) << id;
    EXPECT_FALSE(BillingManager::GetPrice(id).empty()) << id;
    EXPECT_GT(BillingManager::GetTier(id), 0) << id;
    // The equality works both ways: offers whose id starts with LevelUp must list no gifts, and
    // all others must list some.
    EXPECT_EQ(BillingManager::PresentOffer(id).gifts.empty(), id.starts_with("LevelUp")) << id;
  }
}

TEST_F(ShopTest, OutlivesTheMap) {
  // The second round loads the map once more, so a shop that kept hold of objects from the first
  // map would fail to open or to take taps.
  for (int visit = 0; visit < 2; visit++) {
    QivLoading::Instance()->LoadScene(Constants::Levels::MAP);
    game.WaitForCurtain();
    game.Run(1);
    game.Tap("Tabs/Shop");
    game.Run(1);
    EXPECT_TRUE(game.CanTap("Products/Content/Small"));
    game.PressBack();
    game.Run(1);
  }
}

TEST_F(ShopTest, LeadsBackToWhereGemsRanShort) {
  BoostDialogUI::Instance()->BoostButtonPressed(BoostType::Splash, nullptr);
  game.Run(1);
  game.Tap("BoostDialogUI/Panel/Small");
  game.Run(1);
  EXPECT_EQ(Buy("Small"), "2000 Map.Shop.Boost");
  game.Tap("ShopUI/Center/Close");
  game.Run(1);
  // The same tap that led to the shop now pays for the boost, since the dialog is still open
  // beneath. The balance therefore falls below the 2000 just bought.
  game.Tap("BoostDialogUI/Panel/Small");
  game.Run(1);
  EXPECT_LT(*ItemManager::Gems, 2000);
}

TEST_F(ShopTest, OpensOverTheMapWhileAnArrivalGoesOn) {
  const auto footer = PaginationTabController::Instance();
  // Locks the footer as during an arrival, so the shop can't be reached by its tab and has to open
  // over the map.
  footer->ToggleTap(false);
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP, "Wager");
  game.Run(1);
  EXPECT_EQ(Source(), "Map.Shop.Wager");
  game.Tap("ShopUI/Center/Close");
  footer->ToggleTap(true);
  game.Run(1);
  // After the lock is lifted the tab must show the products again, although they were just used by
  // the popup.
  game.Tap("Tabs/Shop");
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Products/Content/Small"));
}

TEST(ShutShopTest, SellsNothingUntilTheStoreIsReached) {
  // The store is switched off in the prepare step, because the fixture's game would already have
  // started with a reachable one.
  PlayedMap game({.prepare = [] { Service<Store>::As<LocalStore>()->settings.isReachable = false; }});
  game.OpenMap(8);
  game.Run(1);
  game.Tap("Tabs/Shop");
  game.Run(1);
  EXPECT_EQ(game.Get<QivText>("Content/Small/Buy/Price")->Get(), "Buy");
  game.Tap("Content/Small");
  game.Run(1);
  const auto dialog = QivDialog::Instance()->gameObject->GetBelow<QivDialogUI>();
  EXPECT_EQ(dialog->titleTxt->Get(), "Enable Billing");
  Service<Store>::As<LocalStore>()->settings.isReachable = true;
  game.PressBack();
  // Nothing is tapped here: the shop finds the store by itself and replaces the plain label by the
  // price.
  game.Run(4);
  EXPECT_EQ(game.Get<QivText>("Content/Small/Buy/Price")->Get(), "$1.99");
}

}  // namespace
