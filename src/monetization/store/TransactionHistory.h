#pragma once

#include <optional>
#include <string>

enum class PurchaseStatus { NONE, PURCHASED, AWARDED };

struct BillingTransaction {
  static void Describe(Members<BillingTransaction>& members);

  std::optional<std::string> TransactionId;
  std::string ProductId;  // the SKU
  ::PurchaseStatus PurchaseStatus = ::PurchaseStatus::NONE;
};

// Every purchase that the store has delivered on this device, oldest first.
struct TransactionHistory {
  static void Describe(Members<TransactionHistory>& members);

  List<Shared<BillingTransaction>> Transactions;

  // An empty id is none, and what has none is one and the same.
  Shared<BillingTransaction> GetProductFromTransactionId(const std::string& transactionId) const;
  const List<Shared<BillingTransaction>>& Purchased() const { return Transactions; }
  List<Shared<BillingTransaction>> Awarded() const;
  bool AwardedTransactionContains(const std::string& transactionId) const;

  void UpdatePurchasedTransactions(const std::string& transactionId, const std::string& sku);
  void UpdateAwardedTransactions(const std::string& transactionId);

  // Nothing in the game calls this yet.
  bool PurchasedTransactionContains(const std::string& transactionId) const {
    return static_cast<bool>(GetProductFromTransactionId(transactionId));
  }
};
