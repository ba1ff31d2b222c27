/*
 * Feeds DailySale with timed bonuses and asks it which one is the largest now. Init may begin a
 * random sale and then reads the planned ones from the preferences; RefreshPause reads them again.
 * localActiveSales holds the planned sales that DailySale has taken, and GetFutureSales saves it
 * along with the new plans, so that replanning doesn't lose a running one.
 */
#include "monetization/offers/SaleManager.h"

#include <cmath>

#include "config/AppConfig.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivPlayerPrefs.h"

using Sale = DailySale::SaleInfo;
constexpr auto bonus = Sale::Type::IN_APP_BONUS;

void SaleManager::Init() {
  CreateNowSales();
  localActiveSales.clear();
  if (AddStoredSales()) ActiveSalesUpdated->Raise();
}

void SaleManager::RefreshPause() {
  QivSingleton::RefreshPause();
  AddStoredSales();
}

bool SaleManager::AddStoredSales() {
  if (Preferences::GetText(PP_SALE_KEY).empty()) return false;
  for (const auto& sale : QivJsonConvert::DeserializeObscuredPrefs<List<DailySale::Sale>>(PP_SALE_KEY)) {
    // Compared by start and end, since each read makes new objects. A sale that AddActive turns
    // down stays off the list and is tried again at the next refresh.
    const bool isKnown = std::ranges::any_of(localActiveSales, [&](const auto& known) {
      return sale && known->start == sale->start && known->end == sale->end;
    });
    if (!isKnown && DailySale::AddActive(sale)) localActiveSales.push_back(sale);
  }
  return true;
}

void SaleManager::CreateNowSales() {
  constexpr float chance = 30;
  // The 12 hours count from the date that SaleViewed writes, so a sale that wasn't viewed delays
  // nothing.
  const bool isDue = QivRandom::getRandomWeightageBool(chance) &&
                     DateTime::UtcNow() - QivPlayerPrefs::GetDate(LastNowSaleKey) > TimeSpan::FromHours(12);
  if (isDue || AppConfig::TEST) ActivateTestSale();
}

void SaleManager::ActivateTestSale() {
  const auto percent = static_cast<float>(QivRandom::pickRandom(5, 7, 9, 11));
  const int minutes = QivRandom::pickRandom(20, 30, 30, 60);
  const DateTime now = DateTime::UtcNow();
  // The start lies a minute back, so that the sale is already running when it is added.
  DailySale::AddActive(MakeShared<Sale>(percent, bonus, now.AddMinutes(-1), now.AddMinutes(minutes)));
}

List<DailySale::Sale> SaleManager::GetFutureSales(const List<int>& hourGaps) {
  List<DailySale::Sale> planned;
  float growth = 1;  // later sales are larger and longer
  for (const int hours : hourGaps) {
    // The factor grows from 1 to 1.5 to 2.25, and fractions are cut off. The third sale thus has
    // 11 or 22 percent, from 11.25 or 22.5, and a length of 13, from 13.5.
    const float percent = std::trunc(QivRandom::pickRandom(5 * growth, 10 * growth));
    planned.push_back(
        MakeShared<Sale>(percent, bonus, DateTime::UtcNow().AddHours(hours), static_cast<int>(6 * growth)));
    growth *= 1.5f;
  }
  List<DailySale::Sale> kept = planned;
  kept.insert(kept.end(), localActiveSales.begin(), localActiveSales.end());
  QivJsonConvert::SerializeObscuredPrefs(PP_SALE_KEY, kept);
  return planned;
}

void SaleManager::CreateRoyaltyPassSale() {
  ClearRoyaltyPassSale();
  DailySale::AddActive(MakeShared<Sale>(10.0f, bonus, DateTime::UtcNow().AddMinutes(-1), DateTime::Max()));
}

void SaleManager::ClearRoyaltyPassSale() { DailySale::ClearEndless(); }

int SaleManager::GetIAPSale() { return static_cast<int>(DailySale::GetMaxSaleValue(bonus)); }

DailySale::Sale SaleManager::GetIAPSaleInfo() { return DailySale::GetLargestSale(bonus); }

void SaleManager::SaleViewed() {
  if (IsIAPSaleOn()) QivPlayerPrefs::SetDate(LastNowSaleKey, DateTime::UtcNow());
}
