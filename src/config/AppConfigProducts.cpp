/*
 * Tells what a purchased product contains, as a Currency. GetOrigRewardNumber looks in the fixed
 * table first and then among the combo packs, whose boost varies and is therefore read from
 * preferences. RememberComboPackBoost has to store that boost under the same product id
 * beforehand, and GetComboPackReward turns it into a bundle. An id found in neither place is
 * logged and gives the empty currency.
 */
#include "config/AppConfig.h"
#include "core/QivLog.h"
#include "core/storage/QivPlayerPrefs.h"
#include "monetization/store/Currency.h"
#include "monetization/store/ProductIds.h"

namespace {

using Ids = ProductIds;

// Products without contents here are handed out by the feature that sells them.
constexpr struct {
  std::string_view id;
  // Amounts that a row doesn't name keep the defaults of Currency. An empty {} still makes the
  // product known, so looking it up logs no error.
  Currency contents;
} products[] = {
    {Ids::GOLD_S, {.Gold = 2000}},
    {Ids::GOLD_M, {.Gold = 5000}},
    {Ids::GOLD_L, {.Gold = 10400}},
    {Ids::GOLD_XL, {.Gold = 21200}},
    {Ids::GOLD_XXL, {.Gold = 56000}},
    {Ids::WELCOME_PACK, {.Bomb = 5, .Colorful = 5, .Hearts = 2, .InfiniteLifeHours = 5}},
    {Ids::CHRISTMAS_PACK, {.Bomb = 10, .Colorful = 10, .Hearts = 3, .InfiniteLifeHours = 25}},
    {Ids::INDEPENDENCE_PACK, {.Bomb = 11, .Colorful = 11, .Hearts = 3, .InfiniteLifeHours = 25}},
    {Ids::PREMIUM_PACK, {.Bomb = 25, .Colorful = 25, .Hearts = 5, .InfiniteLifeHours = 25}},
    {Ids::MINI_BUNDLE, {.Gold = 2000, .Bomb = 1, .Colorful = 1, .Fireball = 1, .Snake = 1}},
    {Ids::MEGA_BUNDLE, {.Gold = 4000, .Bomb = 2, .Colorful = 2, .Fireball = 2, .Snake = 2}},
    {Ids::PRO_BUNDLE, {.Gold = 10000, .Bomb = 4, .Colorful = 4, .Fireball = 4, .Snake = 4}},
    {Ids::LEVEL_FAILED_PACK, {.Gold = 1000, .Colorful = 1, .Fireball = 1, .Snake = 1}},
    {Ids::LEVEL_FAILED_PACK_2, {.Gold = 3000, .Colorful = 3, .Fireball = 3, .Snake = 3}},
    {Ids::ROYAL_PACK_C2, {.Gold = 1250, .Bomb = 2, .Colorful = 2, .Fireball = 2, .Snake = 2, .InfiniteLifeHours = 15}},
    {Ids::ROYAL_PACK_C, {.Gold = 1250, .Bomb = 2, .Colorful = 2, .Fireball = 2, .Snake = 2, .InfiniteLifeHours = 15}},
    {Ids::ROYAL_PACK_D2, {.Gold = 3000, .Bomb = 5, .Colorful = 5, .Fireball = 5, .Snake = 5, .InfiniteLifeHours = 30}},
    {Ids::ROYAL_PACK_D, {.Gold = 3000, .Bomb = 5, .Colorful = 5, .Fireball = 5, .Snake = 5, .InfiniteLifeHours = 30}},
    {Ids::ROYAL_PACK_A, {.Gold = 4000, .Bomb = 6, .Colorful = 6, .Fireball = 6, .Snake = 6, .InfiniteLifeHours = 30}},
    {Ids::ROYAL_PACK_B, {.Gold = 4000, .Bomb = 6, .Colorful = 6, .Snake = 6, .InfiniteLifeHours = 30}},
    {Ids::ROYAL_PACK_G, {.Gold = 8000, .Bomb = 8, .Colorful = 8, .Fireball = 8, .Snake = 8, .InfiniteLifeHours = 30}},
    {Ids::ROYAL_PACK_G2, {.Gold = 8000, .Bomb = 8, .Colorful = 8, .Fireball = 8, .Snake = 8, .InfiniteLifeHours = 30}},
    {Ids::ROYAL_PACK_E,
     {.Gold = 12000, .Bomb = 12, .Colorful = 12, .Fireball = 12, .Snake = 12, .InfiniteLifeHours = 30}},
    {Ids::ROYAL_PACK_F, {.Gold = 12000, .Bomb = 12, .Colorful = 12, .Snake = 12, .InfiniteLifeHours = 30}},
    {Ids::TUNDREL_PASS, {}},
    {Ids::WEEKLY_PASS, {}},
    {Ids::ROYALTY_PASS, {}},
    {Ids::LEVELUP_1, {}},
    {Ids::LEVELUP_2, {}},
    {Ids::LEVELUP_5, {}},
    {Ids::LEVELUP_10, {}},
    {Ids::MAGIC_SPIN_WHEEL, {}},
    {Ids::ROYAL_WARDROBE, {}},
    {Ids::PIGGY_BANK, {}},
    {Ids::PIGGY_VAULT_A, {}},
    {Ids::PIGGY_VAULT_B, {}},
    {Ids::ENDLESS_TREASURE, {}},
    {Ids::ENDLESS_TREASURE_2, {}},
    {Ids::ENDLESS_TREASURE_3, {}},
    {Ids::ENDLESS_TREASURE_4, {}},
    {Ids::ENDLESS_TREASURE_5, {}},
    {Ids::ADVENTURE_SUPPLIES, {}},
    {Ids::CUPID_ISLAND, {}},
    {Ids::THREE_IN_ONE_OFFER1, {}},
    {Ids::THREE_IN_ONE_OFFER2, {}},
    {Ids::THREE_IN_ONE_OFFER3, {}},
    {Ids::THREE_IN_ONE_OFFER_COMBO, {}},
};

// The order counts: ComboPack treats the first entry as pack 1 and the other as pack 2.
constexpr std::string_view comboPacks[] = {Ids::COMBO_PACK_1, Ids::COMBO_PACK_2};

// Writing and reading both build the key here; a changed form would lose the boosts already
// stored.
std::string BoostKey(std::string_view comboPack) { return "AppConfig." + std::string(comboPack) + "Boost"; }

// The gems are paid for, whatever has become of the offer.
Shared<Currency> ComboPack(std::string_view id) {
  const bool isFirst = id == comboPacks[0];
  // With nothing stored this is the boost numbered 0, which gets its bundle if GetComboPackReward
  // has a case for it and the fallback below if not.
  const auto boost = static_cast<BoostType>(QivPlayerPrefs::GetInt(BoostKey(id), 0));
  if (const auto contents = AppConfig::GetComboPackReward(boost, isFirst)) return contents;
  QivLog::Error("No boost is known for " + std::string(id) + ": " + EnumName(boost));
  // The gold doesn't depend on the boost, so the bundle for Bomb has the right amount, and only
  // its Gold is taken over. Bomb must keep its case in GetComboPackReward, or this would
  // dereference null.
  return Currency::FromGold(AppConfig::GetComboPackReward(BoostType::Bomb, isFirst)->Gold);
}

}  // namespace

Shared<Currency> AppConfig::GetOrigRewardNumber(const std::string& productId) {
  const auto isAsked = [&](const auto& product) { return product.id == productId; };
  const auto product = std::find_if(std::begin(products), std::end(products), isAsked);
  // A new copy for each call, so a caller that changes it leaves the table alone.
  if (product != std::end(products)) return MakeShared<Currency>(product->contents);
  if (std::count(std::begin(comboPacks), std::end(comboPacks), productId)) return ComboPack(productId);
  QivLog::Error("Unknown product id: " + productId);
  return Currency::Empty();
}

// Keeps one boost for each product id; a later call replaces it.
void AppConfig::RememberComboPackBoost(const std::string& productId, BoostType boostType) {
  QivPlayerPrefs::SetInt(BoostKey(productId), static_cast<int>(boostType));
}

// Pack 1 gives 25 * coinMultipyer gold and 3 of the boost, pack 2 gives 35 * coinMultipyer and 2.
// The place of count among the last four arguments picks the boost, in the order bomb, magic,
// fireball, snake.
Shared<Currency> AppConfig::GetComboPackReward(BoostType boostType, bool isComboPack1) {
  const int gold = (isComboPack1 ? 25 : 35) * coinMultipyer;
  const int count = isComboPack1 ? 3 : 2;
  switch (boostType) {
    case BoostType::Bomb:
      return Currency::FromBundle(gold, count, 0, 0, 0);
    case BoostType::Magic:
      return Currency::FromBundle(gold, 0, count, 0, 0);
    case BoostType::Fireball:
      return Currency::FromBundle(gold, 0, 0, count, 0);
    case BoostType::Snake:
      return Currency::FromBundle(gold, 0, 0, 0, count);
    default:
      // Callers must check for null; ComboPack answers it with a currency of gold alone.
      return nullptr;
  }
}
