/*
 * Carries a purchase from the request to the award. Init loads the record of past transactions and
 * starts Connect, which subscribes to the store's answers and opens the connection; a failed
 * connection is tried again when the internet returns. A purchase must pass IsReadyToPurchase,
 * leaves its offer in OpenOffers and goes to IAPManager, whose answer comes back later through
 * PurchaseFinished, PurchaseFinishedWithFail or PurchaseDeferred. IsProcessing spans the wait and
 * keeps a second purchase out, with a timer as its fallback. Success is recorded, awarded,
 * reported and saved in that order, while failures meet in TellFailure.
 */
#include "monetization/store/BillingManager.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivTween.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/culture/Culture.h"
#include "engine/world/Tween.h"
#include "monetization/store/IAPManager.h"
#include "monetization/store/PurchaseOffer.h"
#include "monetization/store/QivBillingSettings.h"
#include "monetization/store/QivPurchaseEventArgs.h"
#include "popups/QivDialog.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/QivToast.h"

namespace {

// The action is a product id or a SKU and the label tells the outcome: "Start" when Purchase sends
// it, "Cancelled" when it fails, the SKU once more when it succeeds.
void Report(const std::string& action, const std::string& label) {
  QivGoogleAnalytics::Instance()->SendEventHit("Purchase", action, label);
}

}  // namespace

// ---- Connection ----

void BillingManager::Init() {
  QivSingleton::Init();
  QivLog::Info(gameObject->Name() + " Initialize");
  // The history has to be in place before Connect, because PurchaseFinished writes into it once
  // the store answers. ForceInit runs Init again, so a reconnection that way reads the saved copy
  // back.
  PastTransactions = QivJsonConvert::DeserializeObscuredPrefs<TransactionHistory>(PP_KEY_PastTransactions);
  std::erase(PastTransactions.Transactions, nullptr);
  StartTask(Connect());
}

Task<> BillingManager::Connect() {
  co_await NextFrame();
  co_await Seconds(2);
  IAPManager& store = IAPManager::Instance();
  // Subscribed before Initialize, so that an answer the store sends while it starts up already
  // finds its handler.
  store.OnPurchaseCompleted.AddOnce(this, &BillingManager::PurchaseFinished);
  store.OnPurchaseFailed.AddOnce(this, &BillingManager::PurchaseFinishedWithFail);
  store.OnPurchaseDeferred.AddOnce(this, &BillingManager::PurchaseDeferred);
  store.Initialize({this, &BillingManager::BillingFinished}, QivBillingSettings::Instance()->GetAllProduct());
}

bool BillingManager::IsBillingConnected() { return HasInstance() && IAPManager::Instance().IsInitialized(); }

void BillingManager::BillingFinished(bool success) {
  // Taken off first and put back only on failure, so repeated failures leave one ForceInit waiting
  // for the network and a success leaves none.
  QivReachability::InternetAvailable->Remove(this, &BillingManager::ForceInit);
  if (success && IsBillingConnected()) {
    LastConnectionStatus = "Success";
    QivLog::Info("BillingManager: Billing Data Successfully Loaded");
    return BillingLoaded->Raise();
  }
  LastConnectionStatus = "BillingManager: Failure Billing connection ";
  const bool isOnline = QivReachability::HasInstance() && QivReachability::Instance()->IsReachable();
  // Being offline explains the failure, so that is just a warning; a failure with the internet
  // reachable is an error.
  isOnline ? QivLog::Error(LastConnectionStatus) : QivLog::Warn(LastConnectionStatus);
  QivReachability::InternetAvailable->Add(this, &BillingManager::ForceInit);
}

void BillingManager::Save() {
  QivSingleton::Save();
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_PastTransactions, PastTransactions);
}

// ---- Buying ----

bool BillingManager::IsReadyToPurchase(const std::string& productId, const std::string& source) {
  // An attempt without a connection is refused, but it also starts a new connection, so a later
  // attempt may succeed.
  if (!IsBillingConnected()) {
    IAPManager::Instance().Initialize({this, &BillingManager::BillingFinished},
                                      QivBillingSettings::Instance()->GetAllProduct());
    return false;
  }
  const bool isPass = productId == Ids::TUNDREL_PASS || QivBillingExtensions::IsSubscription(productId);
  if (isPass && IsPaymentUnderWay(productId)) return false;  // who pays for a second one holds no more
  if (IsProcessing) {
    QivLog::Error("BillingManager is still processing and you are trying to buy item");
    QivFirebaseCrashlytics::SendLog("BillingManager is still processing and trying to buy item, " + productId + ", " +
                                    source);
    return false;
  }
  // A true answer has side effects: the purchase slot is taken and the source replaced. Ask only
  // right before sending the purchase, or the slot stays taken until the timer frees it.
  StartProcessing();
  purchaseSource = source;
  QivLog::Info(gameObject->Name() + "Purchasing: " + productId);
  return true;
}

void BillingManager::Purchase(const std::string& productId, const std::string& source) {
  Purchase(productId, source, PresentOffer(productId));
}

void BillingManager::Purchase(const std::string& productId, const std::string& source, PurchaseOffer offer) {
  // Checked before the offer is added, so a refused purchase leaves nothing behind in OpenOffers.
  if (!IsReadyToPurchase(productId, source)) return;
  // The argument wins over whatever id the seller filled in, since TellFailure later takes the
  // offer out by the product's id.
  offer.productId = productId;
  OpenOffers::Add(offer);
  Report(productId, "Start");
  IAPManager::Instance().Purchase(QivBillingExtensions::Sku(productId));
}

// Amazon sells the terms of a subscription instead of the subscription.
void BillingManager::PurchaseSubscription(const std::string& productId, const std::string& source) {
  if (!IsReadyToPurchase(productId, source)) return;
  OpenOffers::Add(PresentOffer(productId));
  const std::string sku = QivBillingExtensions::Sku(productId);
  // Other stores get the subscription's own SKU; Amazon gets the first of its child SKUs.
  if (!QivLibSetting::IsAmazon()) return IAPManager::Instance().Purchase(sku);
  const InAppProduct* product = QivBillingSettings::Instance()->GetProductBySKU(sku);
  if (product && !product->childSKUs.empty()) IAPManager::Instance().Purchase(product->childSKUs.front());
}

void BillingManager::StartProcessing() {
  IsProcessing = true;
  Tween::Cancel(processingTween);
  // Frees the slot if the store never answers. It counts real time, so a dialog that has stopped
  // the game's time does not hold it back.
  processingTween = Tween::Call(RESET_PROCESSING_TIME, {this, &BillingManager::ResetProcessing}).RealTime();
}

void BillingManager::ResetProcessing() {
  // An answer after 2 of the 5 seconds ends the timer here. Left running, it could free the slot
  // in the middle of the next purchase.
  Tween::Cancel(processingTween);
  IsProcessing = false;
}

void BillingManager::PurchaseFinished(const Shared<TransactionHolder>& transaction) {
  // Comes before the checks, so the slot is free again whether the transaction is missing,
  // incomplete or complete.
  ResetProcessing();
  if (!transaction) return OnPurchaseFailed(transaction);
  const QivPurchaseEventArgs purchase = GetQivPurchaseEventArgs(transaction);
  QivLog::Warn("QivBillingManager PurchaseFinished: " + purchase.TransactionId + " : " + purchase.ProductName);
  if (transaction->Result != PurchaseProcessingResult::Complete) return OnPurchaseFailed(transaction);

  const std::string& sku = transaction->Product->definition.id;
  QivLog::Info(gameObject->Name() + "[Success] Product " + sku + " purchased and consumed.");
  OnPurchasedSuccess->Raise(sku);
  // Recording and awarding both come before SaveHistory, so one save holds the transaction
  // together with what it gave.
  PastTransactions.UpdatePurchasedTransactions(transaction->OrderId, sku);
  Award(purchase);
  if (LocalAnalytics::HasData()) LocalAnalytics::Instance()->LocalData()->LastPurchasedDate = QivUnbiasedTime::UtcNow();
  ReportPurchase(purchase);
  Report(sku, sku);
  SaveHistory();
  Preferences::Save();  // the store forgets what was delivered, so the game must not
}

void BillingManager::SaveHistory() {
  if (!CanSave) return;
  Save();
  if (LocalAnalytics::HasInstance()) LocalAnalytics::Instance()->Save();
}

// ---- Purchases that came to nothing ----

void BillingManager::OnPurchaseFailed(const Shared<TransactionHolder>& transaction) {
  // The text for a missing transaction is for logs and reports only. TellFailure gets an empty SKU
  // instead, which tells it that there is no offer to withdraw.
  const std::string product = transaction ? transaction->ProductId : "Transaction Null";
  QivLog::Info(transaction ? product + " purchase Failed" : "purchase Failed or Cancelled because transaction is null");
  Report(product, "Cancelled");
  TellFailure(transaction ? transaction->ProductId : "");
}

void BillingManager::PurchaseFinishedWithFail(const Shared<StoreProduct>& product, PurchaseFailureReason reason) {
  ResetProcessing();
  const std::string& sku = product->definition.id;
  QivLog::Info(gameObject->Name() + sku + " purchase Failed " + EnumName(reason));
  Report(sku, "Cancelled");
  TellFailure(sku);
}

// The open offer is left alone, so a payment that arrives later can still be matched with it.
// IsProcessing isn't touched either and ends with an answer or its timer.
void BillingManager::PurchaseDeferred() { PaymentDeferred->Raise(); }

void BillingManager::TellFailure(const std::string& sku) {
  // The store speaks in SKUs and OpenOffers in product ids, hence the translation. Taking the
  // offer out keeps a failed purchase from leaving it open.
  if (!sku.empty()) OpenOffers::Take(QivBillingSettings::Instance()->GetProductIdBySKU(sku));
  purchaseSource.clear();
  Tween::Call(0, {this, &BillingManager::ShowCancelPurchaseDialog}).RealTime();
  // Raised after the source is cleared, so listeners that ask for PurchaseSource find it empty.
  OnPurchasedFailed->Raise();
}

void BillingManager::ShowCancelPurchaseDialog() {
  // Failures that come while the dialog is open share it instead of stacking up more.
  if (cancelDialog || !QivDialog::HasInstance()) return;
  cancelDialog = QivDialog::Instance()->Show({.title = TextStrings::Get(Localization::ID_PURCHASE_FAILED),
                                              .text = TextStrings::Get(Localization::ID_NO_CHARGE),
                                              .buttonsText = {},
                                              .icon = SpriteLoader::Instance()->others.purchaseFailed});
  // Without this reset the check above would hold back the dialog for later failures.
  cancelDialog->SubscribeClosed([this](const std::string&) { cancelDialog = nullptr; });
}

void BillingManager::RestorePurchases() {
  IAPManager::Instance().RestorePurchases([](bool success) {
    if (!success) return;
    // The toast is looked up after the delay, not before, because it may be gone by then. A failed
    // restore shows nothing.
    QivTween::Instance()->Delay(1, [] {
      if (QivToast::HasInstance()) QivToast::Instance()->ShowQiv(TextStrings::Get(Localization::ID_RESTORE_COMPLETED));
    });
  });
}
