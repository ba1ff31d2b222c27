/*
 * Connects the game to the app store and turns the store's answers into events and callbacks.
 * Initialize hands the store a listener, and through it come the outcome of the connection and the
 * later purchases, failures and deferrals. Purchase and RestorePurchases need a successful
 * connection and otherwise call back at once. A purchase leaves the set of deferred SKUs when it
 * is completed or fails. The questions about products are put to the store anew each time, and
 * before the connection they get empty answers.
 */
#include "monetization/store/IAPManager.h"

#include "core/QivLibSetting.h"
#include "core/QivLog.h"
#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "services/Asking.h"
#include "services/Services.h"

namespace {

bool IsGooglePlay() { return Platform::IsAndroid() && !QivLibSetting::IsAmazon(); }

// A callback that fails stays for the next time.
template <class... Args>
void RunOnce(Action<Args...>& callback, std::type_identity_t<Args>... args) {
  // A copy runs, because the callback may itself start another purchase and so put a new callback
  // in the same slot. Clearing only when the slot still holds the one that ran keeps that new
  // callback.
  const Action<Args...> running = callback;
  try {
    running(args...);
    if (callback == running) callback = {};
  } catch (const std::exception& error) {
    QivLog::Exception(error);
  }
}

}  // namespace

// ---- Connection ----

void IAPManager::AddOnInitialized(const InitializationCallback& callback) {
  // After a failure the answer is an immediate false; the callback isn't kept for a later attempt.
  // In the other two states it waits for EndInitialization.
  if (m_initializationState == State::SuccessfullyInitialized || m_initializationState == State::FailedToInitialize) {
    return callback(IsInitialized());
  }
  m_onInitialized.push_back(callback);
}

void IAPManager::Initialize(const InitializationCallback& callback, const List<StoreDefinition>& products) {
  // Starting comes first. After an earlier failure this moves the state on to Initializing, so the
  // callback waits for the new outcome instead of being told of the old failure. If the store is
  // connected already, this only warns and the callback gets true at once.
  Initialize(products);
  AddOnInitialized(callback);
}

void IAPManager::Initialize(const List<StoreDefinition>& products) {
  // FailedToInitialize passes, so a failed connection can be tried again.
  if (m_initializationState == State::Initializing || IsInitialized()) {
    return QivLog::Warn("IAP is already initializing!");
  }
  m_initializationState = State::Initializing;
  const auto ended = [this](State state) { EndInitialization(state); };
  AskUntilAnswered(ended, [this, products](const auto& end) {
    Store::Listener listener;
    listener.initialized = [end] { end(State::SuccessfullyInitialized); };
    listener.initializeFailed = [end](const std::string& reason, const std::string& message) {
      QivLog::Warn("IAP initialization failed: " + reason + (message.empty() ? "" : "-message:" + message));
      end(State::FailedToInitialize);
    };
    // The purchase handlers go in before the store is started, since purchases left from an
    // earlier run can arrive without a call of Purchase.
    listener.processPurchase = [this](const auto& product) { return ProcessPurchase(product); };
    listener.purchaseFailed = [this](const auto& product, auto reason) { PurchaseFailed(product, reason); };
    listener.purchaseDeferred = [this](const auto& product) { OnDeferredPurchase(product); };
    Service<Store>::Get()->Initialize(products, listener);
  });
}

void IAPManager::EndInitialization(State state) {
  // The state is set first, because IsInitialized, and whatever the callbacks ask of this class,
  // depends on it. The list is emptied before the calls, so each callback runs once, and one that
  // starts a new attempt after a failure can queue for it without disturbing this loop.
  m_initializationState = state;
  for (const auto& callback : std::exchange(m_onInitialized, {})) callback(IsInitialized());
}

// ---- Purchases ----

void IAPManager::Purchase(const std::string& sku, Action<> windowClosed) {
  if (!IsInitialized()) {
    QivLog::Warn("IAP isn't initialized yet, can't purchased items!");
    return windowClosed();
  }
  // Stored before the store is asked, so that it is in place however soon the answer comes. There
  // is one slot: a later purchase replaces the callback of an earlier one.
  onIAPWindowClosed = std::move(windowClosed);
  Service<Store>::Get()->Purchase(sku);
}

PurchaseProcessingResult IAPManager::ProcessPurchase(const Shared<StoreProduct>& product) {
  // On Google Play a purchase that isn't paid yet can arrive here too. Pending keeps it open and
  // no completion is raised, so nothing is handed out before the money comes.
  if (IsGooglePlay() && Service<Store>::Get()->IsDeferred(*product)) {
    MarkDeferred(*product);
    return PurchaseProcessingResult::Pending;
  }
  // Removed before the event, so that listeners asking IsPaymentUnderWay already get false.
  deferred.erase(product->definition.id);
  try {
    const auto result = PurchaseProcessingResult::Complete;
    OnPurchaseCompleted.Raise(MakeShared<TransactionHolder>(product, result, QivLibSetting::IsAmazon()));
  } catch (...) {
    // When a listener throws, the waiting window callback still runs, but Complete is never
    // returned.
    OnNativeIAPWindowClosed();
    throw;  // the store delivers it again
  }
  OnNativeIAPWindowClosed();
  return PurchaseProcessingResult::Complete;
}

void IAPManager::PurchaseFailed(const Shared<StoreProduct>& product, PurchaseFailureReason reason) {
  QivLog::Warn(Format("IAP purchase failed for '{0}': {1}", product->definition.id, reason));
  if (QivLibSetting::IsAmazon() && reason == PurchaseFailureReason::ProductUnavailable) {
    Service<Store>::Get()->NotifyUnavailable(product->transactionId);
  }
  // A deferred payment that is refused ends here as well, and listeners must no longer see it as
  // under way.
  deferred.erase(product->definition.id);
  OnPurchaseFailed.Raise(product, reason);
  OnNativeIAPWindowClosed();
}

void IAPManager::OnDeferredPurchase(const Shared<StoreProduct>& product) {
  QivLog::Info("IAP purchase of " + product->definition.id + " is deferred");
  MarkDeferred(*product);
  OnNativeIAPWindowClosed();
}

void IAPManager::MarkDeferred(const StoreProduct& product) {
  // The same purchase may be reported more than once. The event is raised only when the SKU is new
  // to the set; after a completion or failure has removed it, the next deferral raises it again.
  if (deferred.insert(product.definition.id).second) OnPurchaseDeferred.Raise();
}

void IAPManager::OnNativeIAPWindowClosed() { RunOnce(onIAPWindowClosed); }

void IAPManager::RestorePurchases(Action<bool> restored) {
  if (!IsInitialized()) {
    QivLog::Warn("IAP isn't initialized yet, can't restore purchases!");
    return restored(false);
  }
  onRestoreWindowClosed = std::move(restored);
  if (!IsGooglePlay() && !Platform::IsIos()) return;
  Service<Store>::Get()->Restore([this](bool success) { OnNativeRestoreWindowClosed(success); });
}

void IAPManager::OnNativeRestoreWindowClosed(bool success) {
  QivLog::Info(Format("IAP purchases restored: {0}", success));
  RunOnce(onRestoreWindowClosed, success);
}

// ---- What the store knows of a product ----

std::string IAPManager::GetProductPriceById(const std::string& sku) const {
  // Without a connection or for an unknown SKU the price is an empty string, which callers must be
  // ready to show in some other way.
  const auto product = IsInitialized() ? Service<Store>::Get()->Find(sku) : nullptr;
  return product ? product->localizedPriceString : "";
}

bool IAPManager::IsNonConsumablePurchased(const std::string& sku) const {
  const auto no = [](const std::string& reason) {
    QivLog::Warn(reason);
    return false;
  };
  if (!IsInitialized()) return no("IAP isn't initialized yet, can't check previous purchases!");
  if (sku.empty()) return no("Empty productID is passed!");
  const auto product = Service<Store>::Get()->Find(sku);
  // A receipt is the proof of purchase. A known product without one gives false with no warning.
  return product ? !product->receipt.empty() : no("IAP Product not found: " + sku);
}

StoreSubscription IAPManager::GetSubscription(const std::string& sku) const {
  if (!IsInitialized()) return {};
  const auto product = Service<Store>::Get()->Find(sku);
  // An unknown product counts as one without a receipt: isSubscribed is set to false outright,
  // which makes IsNotSubscribedTo true. Before the connection the default values are returned
  // instead.
  if (!product || product->receipt.empty()) return {.isSubscribed = false};
  return Service<Store>::Get()->Subscription(*product);
}

bool IAPManager::IsSubscribedTo(const std::string& sku) const { return GetSubscription(sku).isSubscribed == true; }
bool IAPManager::IsNotSubscribedTo(const std::string& sku) const { return GetSubscription(sku).isSubscribed == false; }
bool IAPManager::IsSubscriptionExpired(const std::string& sku) const { return GetSubscription(sku).isExpired == true; }
bool IAPManager::IsSubscriptionCancelled(const std::string& sku) const {
  return GetSubscription(sku).isCancelled == true;
}
bool IAPManager::IsSubscriptionAutoRenewing(const std::string& sku) const {
  return GetSubscription(sku).isAutoRenewing == true;
}
TimeSpan IAPManager::GetRemainingTimeForSubscription(const std::string& sku) const {
  return GetSubscription(sku).remainingTime;
}
DateTime IAPManager::GetExpiryDateForSubscription(const std::string& sku) const {
  return GetSubscription(sku).expireDate;
}
DateTime IAPManager::GetCancelDateForSubscription(const std::string& sku) const {
  return GetSubscription(sku).cancelDate;
}
