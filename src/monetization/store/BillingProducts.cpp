// What the game's products contain and cost, and which subscriptions run.
#include "config/AppConfig.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "engine/world/Time.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/IAPManager.h"
#include "monetization/store/QivBillingSettings.h"

namespace {

using Ids = BillingManager::Ids;

// One row per product; GetTier searches it from the top, so the order is for readers only. The
// tier also sets amounts: GOLD_M with tier 5 has 5 * 1000 = 5000 base gems, and PIGGY_BANK with
// tier 5 can be broken from 5 * 50 = 250 coins up to a maximum of 500. Changing a tier therefore
// changes more than a price, and a new product without a row counts as tier 0.
constexpr struct {
  int tier;
  std::string_view productId;
} tiers[] = {
    {1, Ids::LEVELUP_1},
    {1, Ids::LEVEL_FAILED_PACK},
    {1, Ids::ROYAL_PACK_A},
    {1, Ids::ROYAL_PACK_B},
    {1, Ids::ROYAL_PACK_C},
    {1, Ids::ROYAL_PACK_C2},
    {1, Ids::ROYAL_PACK_D},
    {1, Ids::ROYAL_PACK_D2},
    {1, Ids::ROYAL_PACK_E},
    {1, Ids::ROYAL_PACK_F},
    {1, Ids::ROYAL_PACK_G},
    {1, Ids::ROYAL_PACK_G2},
    {2, Ids::GOLD_S},
    {2, Ids::LEVELUP_2},
    {2, Ids::ENDLESS_TREASURE},
    {2, Ids::MAGIC_SPIN_WHEEL},
    {3, Ids::LEVEL_FAILED_PACK_2},
    {3, Ids::ENDLESS_TREASURE_2},
    {3, Ids::ROYAL_WARDROBE},
    {3, Ids::THREE_IN_ONE_OFFER1},
    {5, Ids::GOLD_M},
    {5, Ids::LEVELUP_5},
    {5, Ids::WELCOME_PACK},
    {5, Ids::CHRISTMAS_PACK},
    {5, Ids::STARTER_PACK},
    {5, Ids::TUNDREL_PASS},
    {5, Ids::PIGGY_BANK},
    {5, Ids::PIGGY_VAULT_A},
    {5, Ids::PIGGY_VAULT_B},
    {5, Ids::ENDLESS_TREASURE_3},
    {5, Ids::ENDLESS_TREASURE_4},
    {5, Ids::MINI_BUNDLE},
    {5, Ids::THREE_IN_ONE_OFFER2},
    {6, Ids::ENDLESS_TREASURE_5},
    {8, Ids::MEGA_BUNDLE},
    {8, Ids::THREE_IN_ONE_OFFER3},
    {9, Ids::THREE_IN_ONE_OFFER_COMBO},
    {10, Ids::GOLD_L},
    {10, Ids::LEVELUP_10},
    {10, Ids::INDEPENDENCE_PACK},
    {10, Ids::WEEKLY_PASS},
    {10, Ids::ROYALTY_PASS},
    {11, Ids::COMBO_PACK_1},
    {12, Ids::COMBO_PACK_2},
    {18, Ids::PRO_BUNDLE},
    {20, Ids::GOLD_XL},
    {25, Ids::PREMIUM_PACK},
    {50, Ids::GOLD_XXL},
};

// The packs whose contents are measured against their base gems. Each needs a row in tiers as
// well, because GetDiscountPercentage divides by the base, which is 0 without a tier.
constexpr std::string_view gemPacks[] = {Ids::GOLD_S, Ids::GOLD_M, Ids::GOLD_L, Ids::GOLD_XL, Ids::GOLD_XXL};

}  // namespace

// ---- Contents ----

Shared<Currency> BillingManager::GetOrigRewardNumber(const std::string& productId) {
  return AppConfig::GetOrigRewardNumber(productId);
}

Shared<Currency> BillingManager::GetRewardNumber(const std::string& productId, bool excludeSale) {
  const auto contents = GetOrigRewardNumber(productId);
  // The sale is looked up on each call, so two calls can differ when a sale starts or ends between
  // them. That is why a purchase carries the offer that was shown.
  if (!excludeSale) contents->AddGoldSale(SaleManager::GetIAPSale());
  return contents;
}

int BillingManager::GetTier(const std::string& productId) {
  // The projection compares just the id of a row. When nothing matches, find returns the end of
  // the table, which must not be read and becomes tier 0.
  const auto* found = std::ranges::find(tiers, productId, [](const auto& row) { return row.productId; });
  return found == std::end(tiers) ? 0 : found->tier;
}

int BillingManager::GetDiscountPercentage(const std::string& productId, bool excludeSale) {
  // The result would be 0 further down too, but the passes would be logged as unknown there.
  if (productId == Ids::WEEKLY_PASS || productId == Ids::ROYALTY_PASS) return 0;
  if (!QivExtensions::Contains(gemPacks, productId)) {
    QivLog::Info("Unknown product id: " + productId);
    return 0;
  }
  const int base = GetBaseGems(productId);
  const int bonus = GetRewardNumber(productId, excludeSale)->Gold - base;
  // Divides as float and rounds last. GOLD_M has a base of 5000; with 6730 gems inside, the bonus
  // is 1730 and the result 34.6, rounded to 35, where whole numbers would have cut it to 34.
  return RoundToInt(static_cast<float>(bonus) * 100 / static_cast<float>(base));
}

// These pairs have to agree with the themes in the products table of BuyDialog.cpp, which names
// the same four packs.
PackType BillingManager::GetPack(const std::string& productId) {
  if (productId == Ids::WELCOME_PACK) return PackType::WELCOME;
  if (productId == Ids::PREMIUM_PACK) return PackType::PREMIUM;
  if (productId == Ids::INDEPENDENCE_PACK) return PackType::INDEPENDENCE;
  if (productId == Ids::CHRISTMAS_PACK) return PackType::CHRISTMAS;
  return PackType::NONE;
}

// ---- Prices ----

std::string BillingManager::GetPrice(const std::string& productId) {
  // An empty text means that there is no price to show. BuyItem relies on this and sells nothing
  // for an empty price.
  if (!IsBillingConnected() || productId.empty()) return "";
  const std::string price = IAPManager::Instance().GetProductPriceById(QivBillingExtensions::Sku(productId));
  if (price.empty()) QivLog::Error("No price found for : " + productId);
  return QivExtensions::QivNormalize(price);
}

std::string BillingManager::GetPriceForSubscription(const std::string& productId) {
  const std::string sku = QivBillingExtensions::Sku(productId);
  if (!IsBillingConnected()) {
    const auto seconds = [](double time) { return QivExtensions::ToFloatStr(static_cast<float>(time)); };
    QivLog::WarnOrange("Billing is not loaded. Asking price for : " + productId + "SKU : " + sku +
                       " realtimeSinceStartup:" + seconds(Time::Real()) +
                       " timeSinceLevelLoad:" + seconds(Time::RealSinceSceneLoad()));
    return "";
  }
  // Stays null outside Amazon, so the loop below has nothing to go through and GetPrice answers
  // for the subscription's own SKU.
  const InAppProduct* product =
      QivLibSetting::IsAmazon() ? QivBillingSettings::Instance()->GetProductBySKU(sku) : nullptr;
  for (const std::string& term : product ? product->childSKUs : List<std::string>()) {
    const std::string price = IAPManager::Instance().GetProductPriceById(term);
    // The first term with a price wins, in the order of childSKUs. If none has one, GetPrice tries
    // the subscription itself and logs an error when that fails too.
    if (!price.empty()) return QivExtensions::QivNormalize(price);
  }
  return GetPrice(productId);
}

// ---- Subscriptions ----

namespace {

// Null for a product that the settings don't know, which callers must check. The product belongs
// to the settings and is only read here.
const InAppProduct* FindSubscription(const std::string& productId) {
  const std::string sku = QivBillingExtensions::Sku(productId);
  const InAppProduct* product = QivBillingSettings::Instance()->GetProductBySKU(sku);
  if (!product) QivLog::Warn("Product with SKU: " + sku + " not found.");
  return product;
}

// Amazon may know the answer for one of the terms only.
template <class Answer>
Answer Ask(const std::string& productId, Answer (IAPManager::*question)(const std::string& sku) const) {
  // Puts one question about a subscription to the store, passed as a pointer to a member of
  // IAPManager. The default value of the answer's type, such as false, stands for "nothing known"
  // and is also what an unknown product gets.
  const InAppProduct* product = FindSubscription(productId);
  if (!product) return {};
  const IAPManager& store = IAPManager::Instance();
  const Answer answer = (store.*question)(product->GetSku());
  // A value above the default is a real answer and ends the search. Outside Amazon the first
  // answer is final, whatever it is.
  if (answer > Answer() || !QivLibSetting::IsAmazon()) return answer;
  for (const std::string& term : product->childSKUs) {
    // Terms are asked in order until one knows. If the subscription and its first term both say
    // false and the second term says true, the result is true.
    if (const Answer ofTerm = (store.*question)(term); ofTerm > Answer()) return ofTerm;
  }
  return {};
}

}  // namespace

// IsReadyToPurchase asks this before it sells a pass. An unknown product counts as not under way,
// so it doesn't block the sale.
bool BillingManager::IsPaymentUnderWay(const std::string& productId) {
  return Ask(productId, &IAPManager::IsPaymentUnderWay);
}

bool BillingManager::IsSubscribedTo(const std::string& productId) {
  return Ask(productId, &IAPManager::IsSubscribedTo);
}

// Not the plain opposite of IsSubscribedTo: for a product missing from the settings both return
// false, so neither may be derived from the other.
bool BillingManager::IsNotSubscribedTo(const std::string& productId) {
  const InAppProduct* product = FindSubscription(productId);
  // Amazon sells the terms, and knows nothing of the whole.
  return product && IAPManager::Instance().IsNotSubscribedTo(product->GetSku()) && !IsSubscribedTo(productId);
}

bool BillingManager::IsSubscriptionExpired(const std::string& productId) {
  return Ask(productId, &IAPManager::IsSubscriptionExpired);
}

bool BillingManager::IsSubscriptionCancelled(const std::string& productId) {
  return Ask(productId, &IAPManager::IsSubscriptionCancelled);
}

// A default TimeSpan covers both an unknown product and a subscription for which the store reports
// no time left.
TimeSpan BillingManager::GetRemainingTimeForSubscription(const std::string& productId) {
  return Ask(productId, &IAPManager::GetRemainingTimeForSubscription);
}

// A default DateTime means that no date is known, so compare with it before showing or calculating
// anything.
DateTime BillingManager::GetExpiryDateForSubscription(const std::string& productId) {
  return Ask(productId, &IAPManager::GetExpiryDateForSubscription);
}

DateTime BillingManager::GetCancelDateForSubscription(const std::string& productId) {
  return Ask(productId, &IAPManager::GetCancelDateForSubscription);
}

bool BillingManager::IsSubscriptionBeRewarded(const std::string& productId) {
  const InAppProduct* product = FindSubscription(productId);
  if (!product || !IAPManager::Instance().IsSubscriptionCancelled(product->GetSku())) return false;
  QivLog::Dbg("Subscription cancelled for SKU: " + product->GetSku());
  return true;
}
