#pragma once

#include "engine/assets/DataAsset.h"
#include "services/store/Store.h"

class TransactionHolder;

using QivProductType = StoreProductType;

// A product of the game and its names in the stores.
struct InAppProduct {
  static void Describe(Members<InAppProduct>& members);

  std::string name;       // its title in reports
  std::string productId;  // one of BillingManager::Ids
  std::string androidSKU;
  std::string iOSSKU;
  std::string amazonSKU;
  List<std::string> childSKUs;  // the terms of a subscription, which Amazon sells one by one
  QivProductType productType = QivProductType::Consumable;

  const std::string& GetSku() const;
  bool IsAmazonSubscription() const;
};

// The catalogue. What it doesn't know is told to the log and comes out empty.
class QivBillingSettings : public DataAsset {
 public:
  static void Describe(Members<QivBillingSettings>& members);
  static Ref<QivBillingSettings> Instance();

  List<InAppProduct> inAppProducts;
  // With one, purchases count only when Google's store has signed them: Base64 of the key's DER form.
  std::string googlePublicKey;

  const InAppProduct* GetProductById(const std::string& productId) const;
  const InAppProduct* GetProductBySKU(const std::string& sku) const;
  std::string GetProductIdBySKU(const std::string& sku) const;
  std::string GetProductSKU(const std::string& productId) const;
  bool IsSubscriptionType(const std::string& productId) const;
  // What the store is asked to sell.
  List<StoreDefinition> GetAllProduct() const;
};

class QivBillingExtensions {
 public:
  static std::string LocalProductId(const Shared<TransactionHolder>& transaction);
  static std::string Sku(const std::string& productId);
  static bool IsSubscription(const std::string& productId);
};
