#pragma once

#include <string>

#include "monetization/store/QivBillingSettings.h"

struct QivIAPReceipt {
  std::string Store;
  std::string Payload;
  std::string TransactionID;
  std::string json;  // these two come from Google's store only
  std::string signature;

  std::string ToString() const { return Store + "\n" + TransactionID + "\n" + Payload; }
};

// One purchase, as it is awarded and reported. Some stores tell no price.
struct QivPurchaseEventArgs {
  int CurrentLevel = 0;  // or the highest one, outside a level
  int MaxLevel = 0;
  std::string Title;
  QivIAPReceipt Receipt;
  std::string ProductId;  // the store's own
  std::string ProductName;
  std::string CurrencyCode;
  std::string TransactionId;
  std::string LocalProductId;
  double Amount = 0;
  QivProductType PurchasedProductType = QivProductType::Consumable;

  std::string ToString() const { return "QivPurchaseEventArgs"; }
};
