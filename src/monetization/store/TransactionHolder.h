#pragma once

#include <string>

#include "services/store/Store.h"

class Json;

// A purchase as the store has delivered it.
class TransactionHolder {
 public:
  // Reads the product's receipt; throws std::runtime_error when that isn't as the store writes it.
  TransactionHolder(Shared<StoreProduct> product, PurchaseProcessingResult result, bool isAmazon);

  Shared<StoreProduct> Product;
  PurchaseProcessingResult Result;
  std::string ProductId;  // the store's own
  std::string OrderId;    // may be empty
  std::string json;       // what was bought, and the store's signature of that text; of Google's store only
  std::string signature;

 private:
  void ReadPayload(const Json& receipt);
};
