/*
 * Moves the player along four price steps, each with its own number of purchases needed to rise
 * and of fruitless offers needed to fall. Asking for a product and reporting a purchase each raise
 * a counter, and when it reaches the threshold of the current step, the step changes and both
 * counters start again. Init has to run first, because until then both thresholds are 0.
 */
#include "economy/levelup/LevelUpPriceManager.h"

#include "core/storage/QivJsonConvert.h"
#include "monetization/store/BillingManager.h"

using Ids = BillingManager::Ids;

void LevelUpPriceManager::LevelUpPriceData::Describe(Members<LevelUpPriceData>& members) {
  members("priceIndex", &LevelUpPriceData::priceIndex);
  members("purchasedCount", &LevelUpPriceData::purchasedCount);
  members("shownWithoutPurchaseCount", &LevelUpPriceData::shownWithoutPurchaseCount);
}

namespace {

// The last two steps sell the same product, but the higher one falls back after 2 offers instead
// of 5.
constexpr struct Price {
  const char* sku;
  int purchasesToRise, offersToFall;
} prices[] = {{Ids::LEVELUP_1, 1, 10}, {Ids::LEVELUP_2, 2, 10}, {Ids::LEVELUP_5, 5, 5}, {Ids::LEVELUP_5, 5, 2}};

constexpr int highest = std::size(prices) - 1;

const Price& PriceAt(int index) { return prices[std::clamp(index, 0, highest)]; }

}  // namespace

void LevelUpPriceManager::Init() {
  data = QivJsonConvert::DeserializePlayerPrefs<LevelUpPriceData>(PP_LevelUpPriceManager_Data);
  SetThresholds();
}

int LevelUpPriceManager::GetIncreaseThreshold() const { return PriceAt(data.priceIndex).purchasesToRise; }
int LevelUpPriceManager::GetDecreaseThreshold() const { return PriceAt(data.priceIndex).offersToFall; }
std::string LevelUpPriceManager::GetSkuFromIndex(int index) { return PriceAt(index).sku; }

std::string LevelUpPriceManager::GetLevelUpSku() {
  // On the second step, the tenth offer in a row without a purchase already comes back with
  // LEVELUP_1.
  if (++data.shownWithoutPurchaseCount >= decreaseThreshold) {
    data.priceIndex--;
    Reset();
  }
  SaveData();
  return GetSkuFromIndex(data.priceIndex);
}

void LevelUpPriceManager::LevelUpPurchased() {
  data.shownWithoutPurchaseCount = 0;
  if (++data.purchasedCount >= increaseThreshold) {
    data.priceIndex++;
    Reset();
  }
  SaveData();
}

void LevelUpPriceManager::Reset() {
  // Only the index survives, clamped because the callers may have stepped past either end.
  data = {.priceIndex = std::clamp(data.priceIndex, 0, highest)};
  SetThresholds();
  SaveData();
}

void LevelUpPriceManager::SetThresholds() {
  increaseThreshold = GetIncreaseThreshold();
  decreaseThreshold = GetDecreaseThreshold();
}

void LevelUpPriceManager::SaveData() const {
  QivJsonConvert::SerializeObscuredPrefs(PP_LevelUpPriceManager_Data, data);
}
