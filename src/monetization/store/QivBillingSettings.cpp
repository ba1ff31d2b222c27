/*
 * Looks up the game's products by their own id or by a store's SKU, and lists what the store
 * should sell. The catalogue is a data asset, loaded on first use and then shared. The lookups by
 * id and by SKU return a pointer or null, and the other methods turn null into an empty string or
 * false. QivBillingExtensions offers the same lookups without the need to fetch the instance.
 */
#include "monetization/store/QivBillingSettings.h"

#include "core/QivLibSetting.h"
#include "core/QivLog.h"
#include "engine/assets/Resources.h"
#include "monetization/store/TransactionHolder.h"

namespace {

Static<Ref<QivBillingSettings>> instance;

template <class T>
const InAppProduct* FindFirst(const List<InAppProduct>& products, const T& fits) {
  // The first match wins when entries share a name. The pointer leads into the list itself, so it
  // holds only as long as the list isn't changed.
  const auto found = std::ranges::find_if(products, fits);
  return found == products.end() ? nullptr : &*found;
}

}  // namespace

void InAppProduct::Describe(Members<InAppProduct>& members) {
  members("name", &InAppProduct::name);
  members("productId", &InAppProduct::productId);
  members("androidSKU", &InAppProduct::androidSKU);
  members("iOSSKU", &InAppProduct::iOSSKU);
  members("amazonSKU", &InAppProduct::amazonSKU);
  members("childSKUs", &InAppProduct::childSKUs);
  members("productType", &InAppProduct::productType);
}

const std::string& InAppProduct::GetSku() const { return QivLibSetting::IsAmazon() ? amazonSKU : androidSKU; }

bool InAppProduct::IsAmazonSubscription() const {
  return QivLibSetting::IsAmazon() && productType == QivProductType::Subscription;
}

DATA_ASSET(QivBillingSettings) {
  members("inAppProducts", &QivBillingSettings::inAppProducts);
  members("googlePublicKey", &QivBillingSettings::googlePublicKey);
}

Ref<QivBillingSettings> QivBillingSettings::Instance() {
  if (!*instance) *instance = Resources::Get<QivBillingSettings>("QivBillingSettings");
  // When no asset is found, an empty catalogue takes its place and is kept. Callers get an object
  // either way, and its lookups find nothing.
  if (!*instance) *instance = new QivBillingSettings;
  return *instance;
}

const InAppProduct* QivBillingSettings::GetProductById(const std::string& productId) const {
  return FindFirst(inAppProducts, [&](const InAppProduct& one) { return one.productId == productId; });
}

const InAppProduct* QivBillingSettings::GetProductBySKU(const std::string& sku) const {
  const bool isAmazon = QivLibSetting::IsAmazon();
  const auto* found = FindFirst(inAppProducts, [&](const InAppProduct& one) {
    // On Amazon a purchase may name a term instead of the subscription. With the terms "a.month"
    // and "a.year" under one product, either SKU leads to that product.
    return one.GetSku() == sku || (isAmazon && one.childSKUs.Contains(sku));
  });
  if (!found) QivLog::Error("Product not found: " + sku);
  return found;
}

std::string QivBillingSettings::GetProductIdBySKU(const std::string& sku) const {
  if (const auto* found = GetProductBySKU(sku)) return found->productId;
  QivLog::Error("Product not found : " + sku);
  return "";
}

std::string QivBillingSettings::GetProductSKU(const std::string& productId) const {
  if (const auto* found = GetProductById(productId)) return found->androidSKU;
  QivLog::Error("Product not found : " + productId);
  return "";
}

bool QivBillingSettings::IsSubscriptionType(const std::string& productId) const {
  if (const auto* found = GetProductById(productId)) return found->productType == QivProductType::Subscription;
  QivLog::Error("Product not found : " + productId);
  // An unknown product is treated as no subscription.
  return false;
}

List<StoreDefinition> QivBillingSettings::GetAllProduct() const {
  List<StoreDefinition> definitions;
  for (const InAppProduct& product : inAppProducts) {
    definitions.push_back({product.GetSku(), product.productType});
    // On Amazon a subscription is listed along with its terms: one with two terms gives three
    // definitions. In other stores, and for other types, it is one definition for each product.
    if (!product.IsAmazonSubscription()) continue;
    for (const std::string& term : product.childSKUs) definitions.push_back({term, QivProductType::Subscription});
  }
  return definitions;
}

std::string QivBillingExtensions::LocalProductId(const Shared<TransactionHolder>& transaction) {
  // No transaction or no SKU gives an empty id without an error in the log, unlike a SKU that the
  // catalogue doesn't know.
  if (!transaction || transaction->ProductId.empty()) return "";
  return QivBillingSettings::Instance()->GetProductIdBySKU(transaction->ProductId);
}

std::string QivBillingExtensions::Sku(const std::string& productId) {
  return QivBillingSettings::Instance()->GetProductSKU(productId);
}

bool QivBillingExtensions::IsSubscription(const std::string& productId) {
  return QivBillingSettings::Instance()->IsSubscriptionType(productId);
}
