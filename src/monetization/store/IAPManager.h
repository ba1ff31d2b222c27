#pragma once

#include <set>

#include "monetization/store/TransactionHolder.h"

// The game's only way to the app store. It speaks of products by their SKUs.
class IAPManager {
 public:
  enum class State { PendingInitialize, Initializing, SuccessfullyInitialized, FailedToInitialize };
  using InitializationCallback = Action<bool>;

  static IAPManager& Instance() { return *m_instance; }

  Event<const Shared<TransactionHolder>&> OnPurchaseCompleted;
  Event<const Shared<StoreProduct>&, PurchaseFailureReason> OnPurchaseFailed;
  Event<> OnPurchaseDeferred;

  bool IsInitialized() const { return m_initializationState == State::SuccessfullyInitialized; }
  // Called once with the outcome: at once when there is one already.
  void AddOnInitialized(const InitializationCallback& callback);
  void Initialize(const InitializationCallback& callback, const List<StoreDefinition>& products);
  void Initialize(const List<StoreDefinition>& products);

  void Purchase(const std::string& sku, Action<> windowClosed = {});
  // Only some stores can; from the others no answer comes.
  void RestorePurchases(Action<bool> restored);

  std::string GetProductPriceById(const std::string& sku) const;
  // Bought, and to be paid later. The store tells it again after each start, until the money comes or is refused.
  bool IsPaymentUnderWay(const std::string& sku) const { return deferred.contains(sku); }

  // Of products that the player has a receipt for; else "no", no time and the smallest date.
  bool IsSubscribedTo(const std::string& sku) const;
  // Also true without a receipt.
  bool IsNotSubscribedTo(const std::string& sku) const;
  bool IsSubscriptionExpired(const std::string& sku) const;
  bool IsSubscriptionCancelled(const std::string& sku) const;
  TimeSpan GetRemainingTimeForSubscription(const std::string& sku) const;
  DateTime GetExpiryDateForSubscription(const std::string& sku) const;
  DateTime GetCancelDateForSubscription(const std::string& sku) const;

  // Nothing in the game calls these yet.
  State InitializationState() const { return m_initializationState; }
  bool IsNonConsumablePurchased(const std::string& sku) const;
  bool IsSubscriptionAutoRenewing(const std::string& sku) const;

 private:
  void EndInitialization(State state);
  PurchaseProcessingResult ProcessPurchase(const Shared<StoreProduct>& product);
  void PurchaseFailed(const Shared<StoreProduct>& product, PurchaseFailureReason reason);
  void OnDeferredPurchase(const Shared<StoreProduct>& product);
  void MarkDeferred(const StoreProduct& product);
  void OnNativeIAPWindowClosed();
  void OnNativeRestoreWindowClosed(bool success);
  StoreSubscription GetSubscription(const std::string& sku) const;

  static inline Static<IAPManager> m_instance;
  State m_initializationState = State::PendingInitialize;
  List<InitializationCallback> m_onInitialized;
  std::set<std::string> deferred;
  Action<> onIAPWindowClosed;
  Action<bool> onRestoreWindowClosed;
};
