/*
 * Keeps the purchases of the store as a list in which an entry goes from PURCHASED to AWARDED.
 * UpdatePurchasedTransactions has to come first, as UpdateAwardedTransactions only changes an
 * entry that it can find. The entries are shared, so a change made through a looked-up one shows
 * in the list too.
 */
#include "monetization/store/TransactionHistory.h"

void BillingTransaction::Describe(Members<BillingTransaction>& members) {
  members("TransactionId", &BillingTransaction::TransactionId);
  members("ProductId", &BillingTransaction::ProductId);
  members("PurchaseStatus", &BillingTransaction::PurchaseStatus);
}

void TransactionHistory::Describe(Members<TransactionHistory>& members) {
  members("Transactions", &TransactionHistory::Transactions);
}

Shared<BillingTransaction> TransactionHistory::GetProductFromTransactionId(const std::string& transactionId) const {
  // An entry without an id compares as the empty string, so looking up "" finds the first of
  // those.
  const auto hasId = [&](const auto& one) { return one->TransactionId.value_or("") == transactionId; };
  const auto found = std::ranges::find_if(Transactions, hasId);
  return found == Transactions.end() ? nullptr : *found;
}

List<Shared<BillingTransaction>> TransactionHistory::Awarded() const {
  List<Shared<BillingTransaction>> awarded;
  std::ranges::copy_if(Transactions, std::back_inserter(awarded),
                       [](const auto& one) { return one->PurchaseStatus == PurchaseStatus::AWARDED; });
  return awarded;
}

bool TransactionHistory::AwardedTransactionContains(const std::string& transactionId) const {
  return std::ranges::any_of(Transactions, [&](const auto& one) {
    return one->PurchaseStatus == PurchaseStatus::AWARDED && one->TransactionId.value_or("") == transactionId;
  });
}

// The store may deliver again what was awarded long ago; that stays awarded.
void TransactionHistory::UpdatePurchasedTransactions(const std::string& transactionId, const std::string& sku) {
  // The id alone decides: a known one keeps its first SKU and its status.
  if (GetProductFromTransactionId(transactionId)) return;
  const auto added = MakeShared<BillingTransaction>();
  if (!transactionId.empty()) added->TransactionId = transactionId;
  added->ProductId = sku;
  added->PurchaseStatus = PurchaseStatus::PURCHASED;
  Transactions.push_back(added);
}

void TransactionHistory::UpdateAwardedTransactions(const std::string& transactionId) {
  // An unknown id changes nothing, and a second call for the same id leaves it AWARDED.
  if (const auto found = GetProductFromTransactionId(transactionId)) found->PurchaseStatus = PurchaseStatus::AWARDED;
}
