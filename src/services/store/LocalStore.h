#pragma once

#include "services/StandIn.h"
#include "services/store/Store.h"

// Sells what content/web/store.json lists, for no money. It remembers what was paid: what the game hasn't finished, and
// passes that go on, are there again at the next start.
class LocalStore : public Store, public StandIn {
 public:
  // What becomes of a purchase. Asked means that in a window the player decides; without one it is paid.
  enum class Payment { Ask, Paid, Cancelled, Declined, Unavailable, Deferred };

  struct Listing {
    static void Describe(Members<Listing>& members);
    std::string title;
    double price = 0;
    int days = 0;  // of a subscription's period
  };

  LocalStore();
  void Initialize(const List<StoreDefinition>& products, Listener listener) override;
  Shared<StoreProduct> Find(const std::string& sku) const override;
  void Purchase(const std::string& sku) override;
  void Restore(std::function<void(bool success)> restored) override;
  bool IsDeferred(const StoreProduct& product) const override;
  StoreSubscription Subscription(const StoreProduct& product) const override;
  void NotifyUnavailable(const std::string& transactionId) override;

  // The money for all deferred purchases has come. While `payment` is Deferred it stays out at the next starts, too.
  void PayDeferred();
  // It will never come. The game isn't told.
  void RefuseDeferred();

  // The player has ended all subscriptions: each runs out with the period that is paid.
  void CancelSubscriptions();

  // The file sets these; a test may change them at any time.
  struct Settings {
    static void Describe(Members<Settings>& members);
    bool isReachable = true;
    Payment payment = Payment::Ask;
    bool renews = true;  // subscriptions go on after their first period
    std::string currency = "USD", sign = "$";
    Dictionary<std::string, Listing> products;  // by SKU
  } settings;
  // Makes the signature in receipts.
  std::function<std::string(const std::string& purchase)> sign;

 private:
  struct Transaction {
    static void Describe(Members<Transaction>& members);
    std::string id;
    std::string sku;
    DateTime date;
    bool isPaid = true;
    bool isFinished = false;
    bool renews = false;
  };
  struct Kept {
    static void Describe(Members<Kept>& members);
    List<Transaction> transactions;
  };

  void Settle(const std::string& sku, Payment outcome);
  void DeliverLater(const std::string& id);
  void Deliver(const std::string& id);
  Transaction* FindTransaction(const std::string& id);
  Shared<StoreProduct> Describe(const StoreDefinition& definition, const Transaction* transaction) const;
  std::string Receipt(const Transaction& transaction) const;

  List<StoreDefinition> sold;
  Listener listener;
  Kept kept;
};
