/*
 * Checks the purse of coins, the coins that fly into it and a dialog that is paid from it. The
 * purse starts with 10 coins, and the numbers in each test follow from that. Coins in flight don't
 * belong to the player until they arrive, so balance and counter are looked at while time is run
 * forward step by step.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "economy/coins/BaseCoinManager.h"
#include "economy/coins/CoinsUI.h"
#include "economy/dialogs/BuyDialogUsingGems.h"
#include "engine/text/Text.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

namespace {

class CoinsTest : public testing::Test {
 protected:
  static Ref<CoinManager> Purse() { return CoinManager::Instance(); }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(CoinsTest, ThePurseIsKept) {
  EXPECT_EQ(Purse()->GetCoins(), 10);
  Purse()->Add(5);
  Purse()->Add(-3);
  // Neither a negative amount nor zero changes the purse. It still holds 10 + 5 = 15, so taking 16
  // fails as a whole and taking 14 leaves 1.
  Purse()->Set(0);
  EXPECT_FALSE(Purse()->Subtract(16));
  EXPECT_TRUE(Purse()->Subtract(14));
  game.Restart();
  EXPECT_EQ(Purse()->GetCoins(), 1);
  EXPECT_TRUE(Purse()->Subtract(1));
  EXPECT_EQ(Purse()->GetCoins(), 0);

  Purse()->hasInfiniteCoins = true;
  Purse()->CheckCoins();
  EXPECT_TRUE(Purse()->Subtract(200000));
  // With endless coins a price above the balance is paid as well, and the purse stands at 100000
  // afterwards.
  EXPECT_EQ(Purse()->GetCoins(), 100000);
}

TEST_F(CoinsTest, FlyingCoinsCountWhenTheyArrive) {
  GameObject* counter = GameObject::Create("Counter");
  counter->Add<RichText>();
  counter->Add<QivText>();
  counter->Add<UpdateCoinsUI>();
  EXPECT_EQ(counter->Get<RichText>()->text, "10");

  GameObject* coins = GameObject::Create("Coins");
  coins->Add<RichText>();
  coins->Add<CoinsUI>();
  const auto flights = GameObject::Create("Flights")->Add<GlobalCoinsUI>();
  flights->coinsPrefab = coins;
  flights->finalPosition = counter;
  // The first arrival, between 1.2 and 1.4 seconds, brings 7 coins and the later ones the other 3:
  // 10, then 17, then 20.
  flights->AddCoins({0, -3, 0}, 7, 3, 0, 1, 0, 1, false);
  game.Run(1.2);
  EXPECT_EQ(Purse()->GetCoins(), 10);
  game.Run(0.2);
  EXPECT_EQ(Purse()->GetCoins(), 17);
  game.Run(3);
  EXPECT_EQ(Purse()->GetCoins(), 20);
  EXPECT_EQ(counter->Get<RichText>()->text, "20");
  // The flying copies must not stay behind under the counter that they flew to.
  EXPECT_EQ(counter->ChildCount(), 0);
}

TEST_F(CoinsTest, ADialogIsPaidFromThePurse) {
  GameObject* object = GameObject::Create("Dialog");
  object->Add<RichText>();
  const auto dialog = object->Add<BuyDialogUsingGems>();
  // One text stands in for all four, so it shows whatever was written last, which has to be the
  // cost of 7.
  dialog->banner = dialog->heading = dialog->description = dialog->cost = object->Add<QivText>();
  dialog->panel = object->Add<TweenMe>();
  List<bool> results;
  dialog->Result = [&](bool paid) { results.push_back(paid); };
  dialog->Show("Sale", "Seeds", "A bag of seeds", 7);
  EXPECT_EQ(object->Get<RichText>()->text, "7");
  dialog->Purchased();
  dialog->Closed();
  // Closing reports as well, even after a purchase, so a listener hears true and then false. The 7
  // coins are taken only once, which leaves 3 of 10.
  EXPECT_EQ(results, (List<bool>{true, false}));
  EXPECT_EQ(Purse()->GetCoins(), 3);
  game.Run(0.5);
  EXPECT_FALSE(game.Find("Dialog"));
}

}  // namespace
