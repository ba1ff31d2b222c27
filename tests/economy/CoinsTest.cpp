#include <gtest/gtest.h>

#include "Driver.h"
#include "economy/coins/BaseCoinManager.h"
#include "economy/coins/CoinsUI.h"
#include "engine/text/Text.h"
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
  flights->AddCoins({0, -3, 0}, 7, 3, 0, 1, 0, 1, false);
  game.Run(1.2);
  EXPECT_EQ(Purse()->GetCoins(), 10);
  game.Run(0.2);
  EXPECT_EQ(Purse()->GetCoins(), 17);
  game.Run(3);
  EXPECT_EQ(Purse()->GetCoins(), 20);
  EXPECT_EQ(counter->Get<RichText>()->text, "20");
  EXPECT_EQ(counter->ChildCount(), 0);
}

}  // namespace
