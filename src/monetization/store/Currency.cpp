/*
 * Builds the contents of shop products. The factories fill in the fields that a kind of product
 * uses and leave the others at zero, and each call returns a new shared object, so AddGoldSale on
 * one doesn't touch another.
 */
#include "monetization/store/Currency.h"

namespace {

int WithSale(int amount, int sale) {
  // The fraction is cut off, not rounded: 15 with a sale of 50 is 22.5 and gives 22, while 200
  // with a sale of 25 gives 250. A sale of 0 keeps the amount.
  return static_cast<int>(static_cast<float>(amount) * (static_cast<float>(sale) / 100 + 1));
}

Shared<Currency> Make(const Currency& contents) { return MakeShared<Currency>(contents); }

}  // namespace

Shared<Currency> Currency::Empty() { return Make({}); }

Shared<Currency> Currency::FromGold(int gold) { return Make({.Gold = gold}); }

Shared<Currency> Currency::FromGems(int gold, int diamond, int sale) {
  return Make({.Gold = WithSale(gold, sale), .Diamond = WithSale(diamond, sale)});
}

Shared<Currency> Currency::FromBoost(int hearts, int bomb, int colorful, int infiniteLifeHours) {
  // More than 100 hours count as 100.
  return Make(
      {.Bomb = bomb, .Colorful = colorful, .Hearts = hearts, .InfiniteLifeHours = std::min(infiniteLifeHours, 100)});
}

Shared<Currency> Currency::FromBundle(int gold, int bomb, int colorful, int fireball, int snake) {
  return Make({.Gold = gold, .Bomb = bomb, .Colorful = colorful, .Fireball = fireball, .Snake = snake});
}

Shared<Currency> Currency::FromRoyalPack(int gold, int infiniteLifeHours, int bomb, int arrow, int colorful,
                                         int fireball) {
  // Arrows are kept in Snake.
  return Make({.Gold = gold,
               .Bomb = bomb,
               .Colorful = colorful,
               .Fireball = fireball,
               .Snake = arrow,
               .InfiniteLifeHours = infiniteLifeHours});
}

void Currency::AddGoldSale(int sale) { Gold = WithSale(Gold, sale); }
