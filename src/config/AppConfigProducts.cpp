#include "config/AppConfig.h"
#include "core/QivLog.h"
#include "core/QivPlayerPrefs.h"
#include "monetization/Currency.h"

namespace {

// Products without contents here are handed out by the feature that sells them.
constexpr struct {
  std::string_view id;
  Currency contents;
} products[] = {
    {"GemSmall", {.Gold = 2000}},
    {"GemMedium", {.Gold = 5000}},
    {"GemLarge", {.Gold = 10400}},
    {"GemExtraLarge", {.Gold = 21200}},
    {"GemExtraExtraLarge", {.Gold = 56000}},
    {"WelcomePack", {.Bomb = 5, .Colorful = 5, .Hearts = 2, .InfiniteLifeHours = 5}},
    {"ChristmasPack", {.Bomb = 10, .Colorful = 10, .Hearts = 3, .InfiniteLifeHours = 25}},
    {"IndependencePack", {.Bomb = 11, .Colorful = 11, .Hearts = 3, .InfiniteLifeHours = 25}},
    {"PremiumPack", {.Bomb = 25, .Colorful = 25, .Hearts = 5, .InfiniteLifeHours = 25}},
    {"MiniBundle", {.Gold = 2000, .Bomb = 1, .Colorful = 1, .Fireball = 1, .Snake = 1}},
    {"MegaBundle", {.Gold = 4000, .Bomb = 2, .Colorful = 2, .Fireball = 2, .Snake = 2}},
    {"ProBundle", {.Gold = 10000, .Bomb = 4, .Colorful = 4, .Fireball = 4, .Snake = 4}},
    {"LevelFailedPack", {.Gold = 1000, .Colorful = 1, .Fireball = 1, .Snake = 1}},
    {"LevelFailedPack2", {.Gold = 3000, .Colorful = 3, .Fireball = 3, .Snake = 3}},
    {"GatewayofIndiaPack",
     {.Gold = 1250, .Bomb = 2, .Colorful = 2, .Fireball = 2, .Snake = 2, .InfiniteLifeHours = 15}},
    {"HawaMahalPack", {.Gold = 1250, .Bomb = 2, .Colorful = 2, .Fireball = 2, .Snake = 2, .InfiniteLifeHours = 15}},
    {"BrazilMusicPack", {.Gold = 3000, .Bomb = 5, .Colorful = 5, .Fireball = 5, .Snake = 5, .InfiniteLifeHours = 30}},
    {"SanFranciscoPack", {.Gold = 3000, .Bomb = 5, .Colorful = 5, .Fireball = 5, .Snake = 5, .InfiniteLifeHours = 30}},
    {"LasVegasPack", {.Gold = 4000, .Bomb = 6, .Colorful = 6, .Fireball = 6, .Snake = 6, .InfiniteLifeHours = 30}},
    {"RioDeJaneiro", {.Gold = 4000, .Bomb = 6, .Colorful = 6, .Snake = 6, .InfiniteLifeHours = 30}},
    {"KolnCathedralPack", {.Gold = 8000, .Bomb = 8, .Colorful = 8, .Fireball = 8, .Snake = 8, .InfiniteLifeHours = 30}},
    {"AutobahnPack", {.Gold = 8000, .Bomb = 8, .Colorful = 8, .Fireball = 8, .Snake = 8, .InfiniteLifeHours = 30}},
    {"LosAngelesPack",
     {.Gold = 12000, .Bomb = 12, .Colorful = 12, .Fireball = 12, .Snake = 12, .InfiniteLifeHours = 30}},
    {"LondonPack", {.Gold = 12000, .Bomb = 12, .Colorful = 12, .Snake = 12, .InfiniteLifeHours = 30}},
    {"DuvessaPass", {}},
    {"WeeklyPass", {}},
    {"RoyaltyPass", {}},
    {"LevelUp1", {}},
    {"LevelUp2", {}},
    {"LevelUp5", {}},
    {"LevelUp10", {}},
    {"MagicSpinWheel", {}},
    {"RoyalWardrobe", {}},
    {"PiggyBank", {}},
    {"PiggyVaultA", {}},
    {"PiggyVaultB", {}},
    {"EndlessTreasure", {}},
    {"EndlessTreasure2", {}},
    {"EndlessTreasure3", {}},
    {"EndlessTreasure4", {}},
    {"EndlessTreasure5", {}},
    {"AdventureSupplies", {}},
    {"CupidIsland", {}},
    {"ThreeInOneOffer1", {}},
    {"ThreeInOneOffer2", {}},
    {"ThreeInOneOffer3", {}},
    {"ThreeInOneOfferCombo", {}},
};

constexpr std::string_view comboPacks[] = {"ComboPack1", "ComboPack2"};

std::string BoostKey(std::string_view comboPack) { return "AppConfig." + std::string(comboPack) + "Boost"; }

// The gems are paid for, whatever has become of the offer.
Shared<Currency> ComboPack(std::string_view id) {
  const bool isFirst = id == comboPacks[0];
  const auto boost = static_cast<BoostType>(QivPlayerPrefs::GetInt(BoostKey(id), 0));
  if (const auto contents = AppConfig::GetComboPackReward(boost, isFirst)) return contents;
  QivLog::Error("No boost is known for " + std::string(id) + ": " + EnumName(boost));
  return Currency::FromGold(AppConfig::GetComboPackReward(BoostType::Bomb, isFirst)->Gold);
}

}  // namespace

Shared<Currency> AppConfig::GetOrigRewardNumber(const std::string& productId) {
  const auto isAsked = [&](const auto& product) { return product.id == productId; };
  const auto product = std::find_if(std::begin(products), std::end(products), isAsked);
  if (product != std::end(products)) return MakeShared<Currency>(product->contents);
  if (std::count(std::begin(comboPacks), std::end(comboPacks), productId)) return ComboPack(productId);
  QivLog::Error("Unknown product id: " + productId);
  return Currency::Empty();
}

void AppConfig::RememberComboPackBoost(const std::string& productId, BoostType boostType) {
  QivPlayerPrefs::SetInt(BoostKey(productId), static_cast<int>(boostType));
}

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
      return nullptr;
  }
}
