/*
 * Plays the map and checks lives, gems, boosts and prices as the player sees them there. Each test
 * begins on the map after SetUp and mixes two ways of acting: it changes the wallet or the
 * server's answers directly, and then taps and reads the real dialogs. Prices depend on a factor
 * from the server, which is taken over at certain moments only, so the order of fetching,
 * restarting and opening a dialog matters. The counters need about a second to follow, hence the
 * many short runs.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/AppConfig.h"
#include "config/ConfigDownloader.h"
#include "config/QivFireConfigManager.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/boosts/BuyBoostItemUI.h"
#include "economy/dialogs/BuyLifeUI.h"
#include "engine/text/Text.h"
#include "popups/PopupCanvas.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "services/Services.h"
#include "services/backend/LocalBackend.h"
#include "services/config/LocalRemoteConfig.h"
#include "services/web/LocalWebServers.h"
#include "ui/panels/PlaneTweener.h"

namespace {

// The player on the map.
class OnMapTest : public testing::Test {
 protected:
  void SetUp() override { game.GoToMap(); }
  std::string Shown(const std::string& path) const { return game.Get<RichText>(path)->text; }
  static Ref<ItemManager> Wallet() { return ItemManager::Instance(); }

  PlayedMap game;
};

TEST_F(OnMapTest, LivesComeBackAlsoWhileTheGameIsClosed) {
  game.Run(1.1);
  EXPECT_EQ(Shown("Counters/Lives/Number"), "Full");
  Wallet()->SpendLife(3);
  game.Run(1.1);
  EXPECT_EQ(Shown("Counters/Lives/Count"), "2");
  // A life takes 15 minutes to come back, and the countdown has just begun.
  EXPECT_EQ(Shown("Counters/Lives/Number").substr(0, 3), "15:");

  game.MoveDate(TimeSpan::FromMinutes(16));
  game.Run(1.1);
  EXPECT_EQ(*ItemManager::Lifes, 3);
  // 16 minutes have brought the third life. Another 33 are enough for the two that are missing,
  // and as the game is restarted at once they have to be worked out from the date.
  game.MoveDate(TimeSpan::FromMinutes(33));
  game.Restart();
  game.GoToMap();
  game.Run(1.1);
  EXPECT_EQ(*ItemManager::Lifes, 5);
}

TEST_F(OnMapTest, GemsBuyAllLives) {
  Wallet()->SpendLife(5);
  Wallet()->AddGems(500, ReasonLabel::Testing);
  game.Tap("Counters/Lives");
  game.Run(1.1);
  // The second 500 gems come while the dialog is open, so there would be enough to pay twice. One
  // purchase out of 1000 has to leave 500.
  Wallet()->AddGems(500, ReasonLabel::Testing);
  game.Tap("BuyLifeUI/Buy");
  EXPECT_FALSE(game.CanTap("BuyLifeUI/Buy"));  // one is enough
  game.Run(0.7);
  game.Run(3);
  EXPECT_EQ(*ItemManager::Lifes, 5);
  EXPECT_EQ(*ItemManager::Gems, 500);
  EXPECT_FALSE(game.Find("BuyLifeUI")->IsActive());
  EXPECT_EQ(Shown("Counters/Gems/Number"), "500");
}

TEST_F(OnMapTest, NobodyPaysForLivesWhileTheMakersGiveThemToAll) {
  Wallet()->SpendLife(5);
  Wallet()->AddGems(1000, ReasonLabel::Testing);
  // Copied into a plain int, because ItemManager::Gems itself changes with the balance.
  const int gems = ItemManager::Gems;
  game.Tap("Counters/Lives");
  game.Run(1.1);
  Service<WebServers>::As<LocalWebServers>()->server.Serve(std::string("/data") + LocalRemoteConfig::PATH,
                                                           LocalReply{.body = R"({"give_infinite_life_v2": true})"});
  // The new answer has to be served before this, or the fetch would get the old one. The dialog is
  // already open by then.
  QivFireConfigManager::Instance()->FetchDataAsync();
  game.RunUntil([] { return Wallet()->HasInfiniteLife(); });
  game.Tap("BuyLifeUI/Buy");  // offered a moment before
  EXPECT_EQ(*ItemManager::Gems, gems);
  EXPECT_TRUE(game.CanTap("BuyLifeUI/Close"));
  EXPECT_FALSE(game.CanTap("BuyLifeUI/Buy"));
}

TEST_F(OnMapTest, BoughtBoostsAreChosenForTheNextLevel) {
  const auto isChosen = [] { return BoostManager::Instance()->IsPreLevelBoostActivated(BoostType::Splash); };
  const auto dialog = BoostDialogUI::Instance();
  dialog->BoostButtonPressed(BoostType::Splash, nullptr);
  game.Run(1);
  // Without gems the tap leads to the shop, which has to be closed before the same offer can be
  // tried again.
  game.Tap("Panel/Small");  // for nothing
  EXPECT_FALSE(isChosen());
  game.Run(1);
  game.Tap("ShopUI/Center/Close");
  Wallet()->AddGems(1500, ReasonLabel::Testing);
  game.Run(0.6);
  game.Tap("Panel/Small");
  game.Run(1);
  // The small pack cost 1000 of the 1500 gems. Buying also chooses the boost and closes the
  // dialog.
  EXPECT_EQ(*ItemManager::Gems, 500);
  EXPECT_TRUE(isChosen());
  EXPECT_FALSE(dialog->content->gameObject->IsActive());

  dialog->BoostButtonPressed(BoostType::Splash, nullptr);
  // As the boost is owned now, the same button only takes the choice back. The stock of 2 stays.
  EXPECT_FALSE(isChosen());
  EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Splash), 2);
}

TEST_F(OnMapTest, TheServerMovesAllPrices) {
  ConfigDownloader::Instance()->config()->setting->Adjust = 1.5f;
  // Changing the setting alone moves no price; the factor is worked out from it here.
  AppConfig::AdjustConfigFactor();
  BoostDialogUI::Instance()->BoostButtonPressed(BoostType::PlusBalls, nullptr);
  EXPECT_EQ(BoostDialogUI::Instance()->buyBoostItems[0]->myPrice, 1480);  // 2 for 37 each
  Wallet()->SpendLife(1);
  PopupCanvas::Instance()->ShowBuyLifeUI({});
  // 740 is 37 times 20, the price of a single item at 37.
  EXPECT_EQ(PopupCanvas::Instance()->buyLifeUI->offeredCost, 740);
}

TEST_F(OnMapTest, ASaleHoldsFromTheStartOnAndEndsAlsoInADialogThatWasOpenBefore) {
  const auto priceOfLives = [] {
    PopupCanvas::Instance()->ShowBuyLifeUI({});
    return PopupCanvas::Instance()->buyLifeUI->offeredCost;
  };
  Wallet()->SpendLife(4);
  Service<Backend>::As<LocalBackend>()->server.Serve(
      "/UserDeviceSyncAPI/", LocalReply{.body = R"({"Status": 0, "GameConfig": {"setting": {"Adjust": 0.5}}})"});
  // Long enough for the new answer to be fetched while the map is open. It must not show in a
  // price before the restart.
  game.Run(12);
  EXPECT_EQ(priceOfLives(), 500) << "no price moves while somebody plays";
  game.Restart();
  game.GoToMap();
  EXPECT_EQ(priceOfLives(), 240);
  ConfigDownloader::Instance()->config()->setting->Adjust = 1;
  game.Pause();
  game.MoveDate(TimeSpan::FromMinutes(20));
  game.Resume();
  // One life was left, and the 20 minutes bring back another. The open dialog has to take in the
  // new life and still keep its price; only opening it again shows 500.
  game.RunUntil([] { return ItemManager::Lifes == 2; });
  EXPECT_EQ(Shown("BuyLifeUI/Buy/Cost"), "240") << "it doesn't change under the finger";
  EXPECT_EQ(priceOfLives(), 500);
}

TEST(PricesTest, LargerPacksAreCheaper) {
  // An item costs 20 gems for each unit of its price, so 25 makes 500 and three make 1500. From
  // the rows here the discount shows at five, with 2300 instead of 2500, and at ten, with 4500
  // instead of 5000.
  const int cases[][3] = {{25, 1, 500}, {25, 3, 1500}, {25, 5, 2300}, {25, 10, 4500}, {45, 3, 2700}, {12, 2, 480}};
  for (const auto& [perItem, count, price] : cases) {
    EXPECT_EQ(BuyBoostItemUI::GetCost(perItem, count), price) << perItem << " x" << count;
  }
}

}  // namespace
