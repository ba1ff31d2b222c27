#pragma once

#include "core/QivSingleton.h"
#include "monetization/offers/PackType.h"
#include "monetization/store/Currency.h"
#include "monetization/store/ProductIds.h"
#include "monetization/store/TransactionHistory.h"
#include "services/store/Store.h"

class QivDialogUI;
class TransactionHolder;
struct PurchaseOffer;
struct QivPurchaseEventArgs;

// Sells the game's products: one purchase at a time goes to the store, what comes back is recorded, awarded once and
// reported. Everybody else names a product by its id in Ids.
class BillingManager : public QivSingleton<BillingManager> {
 public:
  using Ids = ProductIds;
  using Currency = ::Currency;

  static inline Static<Event<>> BillingLoaded;                         // prices are known
  static inline Static<Event<const std::string&>> OnPurchasedSuccess;  // the SKU, before it is awarded
  static inline Static<Event<>> OnPurchasedFailed;                     // or cancelled
  static inline Static<Event<>> PaymentDeferred;                       // the money comes later, or never
  static inline Static<Event<const std::string&>> ProductAwarded;  // the product's id; for screens, which grant nothing
  static inline Static<Event<>> ContinueOnPurchase;                // the starter pack was awarded

  static constexpr const char* PP_KEY_PastTransactions = "BillingManager.PastTransaction";
  static constexpr float RESET_PROCESSING_TIME = 5;

  bool IsProcessing = false;         // until the store answers, 5 seconds at most
  std::string LastConnectionStatus;  // for support
  TransactionHistory PastTransactions;

  static bool IsBillingConnected();
  // The source names the place in the game, for reports. Does nothing while the store is not connected or another
  // purchase goes on.
  void Purchase(const std::string& productId, const std::string& source);
  // For what only the seller knows, such as a prize that was drawn. Else the product's row in the table of awards
  // (BillingAward.cpp) says what is on offer.
  void Purchase(const std::string& productId, const std::string& source, PurchaseOffer offer);
  // What the product holds now. Screens that show it keep it for the purchase, since a sale may end meanwhile.
  static PurchaseOffer PresentOffer(const std::string& productId);
  void PurchaseGoldenSubscription(const std::string& source) { PurchaseSubscription(Ids::WEEKLY_PASS, source); }
  void PurchaseRoyaltySubscription(const std::string& source) { PurchaseSubscription(Ids::ROYALTY_PASS, source); }
  bool IsReadyToPurchase(const std::string& productId, const std::string& source);
  void RestorePurchases();
  // Connects to the store again.
  void ForceInit() { Init(); }
  // Of the current or last purchase; empty after one that failed.
  const std::string& PurchaseSource() const { return purchaseSource; }

  // The store's price texts, empty while it is not connected.
  static std::string GetPrice(const std::string& productId);
  static std::string GetPriceForSubscription(const std::string& productId);

  // Its payment is deferred. A pass isn't sold again meanwhile.
  static bool IsPaymentUnderWay(const std::string& productId);

  static bool IsSubscribedTo(const std::string& productId);
  static bool IsNotSubscribedTo(const std::string& productId);
  static bool IsSubscriptionExpired(const std::string& productId);
  static bool IsSubscriptionCancelled(const std::string& productId);
  static TimeSpan GetRemainingTimeForSubscription(const std::string& productId);
  static DateTime GetExpiryDateForSubscription(const std::string& productId);
  static DateTime GetCancelDateForSubscription(const std::string& productId);

  // What a product contains; a running sale adds gems unless it is excluded.
  static Shared<Currency> GetOrigRewardNumber(const std::string& productId);
  static Shared<Currency> GetRewardNumber(const std::string& productId, bool excludeSale);
  // Its price in whole dollars, roughly; 0 for what is no product.
  static int GetTier(const std::string& productId);
  static int GetBaseGems(const std::string& productId) { return GetTier(productId) * 1000; }
  // By how many percent a gem pack holds more than its base gems.
  static int GetDiscountPercentage(const std::string& productId, bool excludeSale);
  static int GetMinimumPiggyCoinToBreak() { return GetTier(Ids::PIGGY_BANK) * 50; }
  static int GetMaximumPiggyCoinToBreak() { return GetMinimumPiggyCoinToBreak() * 2; }
  static PackType GetPack(const std::string& productId);

  static QivPurchaseEventArgs GetQivPurchaseEventArgs(const Shared<TransactionHolder>& transaction);
  // Gives what was on offer when it was bought, unless this transaction was awarded before.
  void Award(const QivPurchaseEventArgs& purchase);

  void Init() override;
  void Save() override;

  // Nothing in the game calls this yet.
  static bool IsSubscriptionBeRewarded(const std::string& productId);

 private:
  Task<> Connect();
  void BillingFinished(bool success);

  void PurchaseSubscription(const std::string& productId, const std::string& source);
  void StartProcessing();
  void ResetProcessing();
  void PurchaseFinished(const Shared<TransactionHolder>& transaction);
  void SaveHistory();
  void OnPurchaseFailed(const Shared<TransactionHolder>& transaction);
  void PurchaseDeferred();
  void PurchaseFinishedWithFail(const Shared<StoreProduct>& product, PurchaseFailureReason reason);
  void TellFailure(const std::string& sku);
  void ShowCancelPurchaseDialog();

  void ReportPurchase(const QivPurchaseEventArgs& purchase);

  std::string purchaseSource;
  int processingTween = 0;
  Ref<QivDialogUI> cancelDialog;  // while it is open
};
