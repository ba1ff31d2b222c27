#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/culture/DateTime.h"

enum class StoreProductType { Consumable, NonConsumable, Subscription };

// How far the game got with what the store has delivered. What isn't complete is delivered again at the next start.
enum class PurchaseProcessingResult { Complete, Pending };

enum class PurchaseFailureReason { PurchasingUnavailable, ProductUnavailable, UserCancelled, PaymentDeclined, Unknown };

struct StoreDefinition {
  std::string id;  // the SKU
  StoreProductType type = StoreProductType::Consumable;
};

struct StoreProduct {
  StoreDefinition definition;
  std::string storeSpecificId;
  std::string localizedPriceString;
  double localizedPrice = 0;
  std::string isoCurrencyCode;
  std::string receipt;  // JSON; empty when the player doesn't own it
  std::string transactionId;
};

// What the store knows of a subscription. An answer that it doesn't give is none.
struct StoreSubscription {
  std::optional<bool> isSubscribed = {}, isExpired = {}, isCancelled = {}, isAutoRenewing = {};
  TimeSpan remainingTime = {};
  DateTime expireDate = {}, cancelDate = {};
};

// The app store of the phone. All answers come on the main thread.
class Store {
 public:
  struct Listener {
    std::function<void()> initialized;
    std::function<void(const std::string& reason, const std::string& message)> initializeFailed;
    // An error that gets out of here leaves the purchase unfinished.
    std::function<PurchaseProcessingResult(const Shared<StoreProduct>&)> processPurchase;
    std::function<void(const Shared<StoreProduct>&, PurchaseFailureReason)> purchaseFailed;
    // Paid later, in cash at a shop or by a parent.
    std::function<void(const Shared<StoreProduct>&)> purchaseDeferred;
  };

  virtual ~Store() = default;
  virtual void Initialize(const List<StoreDefinition>& products, Listener listener) = 0;

  // These are asked once it is initialised. None for a SKU that the store doesn't sell.
  virtual Shared<StoreProduct> Find(const std::string& sku) const = 0;
  virtual void Purchase(const std::string& sku) = 0;
  virtual void Restore(std::function<void(bool success)> restored) = 0;
  virtual bool IsDeferred(const StoreProduct& product) const = 0;
  virtual StoreSubscription Subscription(const StoreProduct& product) const = 0;
  // Tells the store that what was paid can't be delivered.
  virtual void NotifyUnavailable(const std::string& transactionId) = 0;
};
