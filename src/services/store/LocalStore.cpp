/*
 * Acts as an app store whose goods come from a JSON file and whose transactions are remembered
 * between starts. Initialize has to come first, as it sets the listener and the products that Find
 * and Deliver look through. Purchase leads to Settle, which either reports a failure or remembers
 * a transaction and hands it to Deliver. Deliver asks the game to process it, then drops a
 * consumable or marks anything else as finished. What stays unfinished goes through Deliver again
 * at the next Initialize.
 */
#include "services/store/LocalStore.h"

#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/base/Random.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Files.h"
#include "engine/ui/Cover.h"
#include "services/web/LocalWebServers.h"

STAND_IN(Store, LocalStore);

namespace {

// A store knows the true date, wherever the player has put the device's.
DateTime TrueDate() {
  // Null when the web servers in use aren't the local ones; then the device's own clock has to do.
  const auto web = Service<WebServers>::As<LocalWebServers>();
  return web ? web->Now() : DateTime::UtcNow();
}

}  // namespace

void LocalStore::Listing::Describe(Members<Listing>& members) {
  members("title", &Listing::title);
  members("price", &Listing::price);
  members("days", &Listing::days);
}

void LocalStore::Settings::Describe(Members<Settings>& members) {
  members("isReachable", &Settings::isReachable);
  members("payment", &Settings::payment);
  members("renews", &Settings::renews);
  members("currency", &Settings::currency);
  members("sign", &Settings::sign);
  members("products", &Settings::products);
}

void LocalStore::Transaction::Describe(Members<Transaction>& members) {
  members("id", &Transaction::id);
  members("sku", &Transaction::sku);
  members("date", &Transaction::date);
  members("isPaid", &Transaction::isPaid);
  members("isFinished", &Transaction::isFinished);
  members("renews", &Transaction::renews);
}

void LocalStore::Kept::Describe(Members<Kept>& members) { members("transactions", &Kept::transactions); }

LocalStore::LocalStore() : StandIn("Store") {
  Recall(kept);
  const std::string file = App::Options().contentFolder + "/web/store.json";
  // Without the file the settings keep their defaults: no products are listed, so Find gives null
  // for each SKU.
  if (!Files::Exists(file)) return;
  try {
    Records::Fill(settings, Files::Read(file));
  } catch (const std::exception& error) {
    Log::Error(file + ": " + error.what());
  }
}

void LocalStore::Initialize(const List<StoreDefinition>& products, Listener toTell) {
  Record("Initialize", products.Count());
  Begin("Initialize", 0.5, [=, this] {
    // Set only here, after the delay. Until then the listener's functions are empty, and calling
    // one would throw.
    listener = toTell;
    if (!settings.isReachable) return listener.initializeFailed("PurchasingUnavailable", "The store is closed.");
    sold = products;
    listener.initialized();
    if (settings.payment != Payment::Deferred) {
      for (Transaction& waiting : kept.transactions) waiting.isPaid = true;
    }
    // This follows initialized(), so the game knows that the store is open before old purchases
    // arrive. Unpaid ones are among them; Deliver decides what the game hears of those.
    for (const Transaction& left : kept.transactions) {
      if (!left.isFinished) DeliverLater(left.id);
    }
  });
}

Shared<StoreProduct> LocalStore::Find(const std::string& sku) const {
  const auto definition = std::ranges::find(sold, sku, &StoreDefinition::id);
  // A product must be both defined by the game and listed by the store. Purchase takes the null as
  // Unavailable.
  if (definition == sold.end() || !settings.products.Contains(sku)) return nullptr;
  // A subscription runs from its payment on, also while the game is still being told of it.
  const bool isSubscription = definition->type == StoreProductType::Subscription;
  // Searched from the back, so that the newest purchase counts when a subscription was bought more
  // than once. Other types show a receipt only after the game has completed them.
  const auto owned = std::find_if(kept.transactions.rbegin(), kept.transactions.rend(), [&](const Transaction& one) {
    return one.sku == sku && (isSubscription ? one.isPaid : one.isFinished);
  });
  return Describe(*definition, owned == kept.transactions.rend() ? nullptr : &*owned);
}

Shared<StoreProduct> LocalStore::Describe(const StoreDefinition& definition, const Transaction* transaction) const {
  const auto product = MakeShared<StoreProduct>();
  product->definition = definition;
  product->storeSpecificId = definition.id;
  const Listing listing = settings.products.Get(definition.id);
  product->localizedPrice = listing.price;
  product->localizedPriceString = settings.sign + Culture::Free().Text(listing.price, "n2");
  product->isoCurrencyCode = settings.currency;
  if (transaction) {
    product->receipt = Receipt(*transaction);
    product->transactionId = transaction->id;
  }
  return product;
}

std::string LocalStore::Receipt(const Transaction& transaction) const {
  Json purchase;
  purchase["orderId"] = transaction.id;
  purchase["productId"] = transaction.sku;
  purchase["purchaseToken"] = "local";
  Json payload;
  // The purchase goes in as text, and so does the payload below: a reader has to parse the
  // receipt, then its Payload, then the json in that. The signature is made over exactly this
  // inner text.
  payload["json"] = purchase.ToText();
  payload["signature"] = sign ? sign(purchase.ToText()) : "";
  Json receipt;
  receipt["Store"] = "Local";
  receipt["TransactionID"] = transaction.id;
  receipt["Payload"] = payload.ToText();
  return receipt.ToText();
}

void LocalStore::Purchase(const std::string& sku) {
  Record("Purchase", sku);
  const auto product = Find(sku);
  // An unknown SKU is answered through Begin as well, like a purchase that goes well, and not from
  // within this call.
  if (!product) return Begin("Purchase", 0.1, [=, this] { Settle(sku, Payment::Unavailable); });
  if (settings.payment != Payment::Ask || !App::HasWindow()) {
    // The setting is read when the second is over, so a change made until then decides the
    // outcome.
    return Begin("Purchase", 1, [=, this] { Settle(sku, settings.payment); });
  }
  const std::string offer = settings.products[sku].title + " for " + product->localizedPriceString + "?";
  Cover::Show({"A pretend purchase", offer + "\nNobody takes any money.", {"Buy", "Cancel"}},
              [=, this](int button) { Settle(sku, button == 0 ? Payment::Paid : Payment::Cancelled); });
}

void LocalStore::Settle(const std::string& sku, Payment outcome) {
  const auto fail = [&](PurchaseFailureReason reason) {
    const auto product = Find(sku);
    // Find gives null for an unknown SKU. A product made from the bare SKU takes its place, so
    // that the listener has one to look at.
    listener.purchaseFailed(product ? product : Describe({sku}, nullptr), reason);
  };
  switch (outcome) {
    case Payment::Cancelled:
      return fail(PurchaseFailureReason::UserCancelled);
    case Payment::Declined:
      return fail(PurchaseFailureReason::PaymentDeclined);
    case Payment::Unavailable:
      return fail(PurchaseFailureReason::ProductUnavailable);
    // Paid, Deferred and Ask go on to a transaction. A purchase without a window can bring Ask
    // here, and it counts as paid because it isn't Deferred.
    default:
      break;
  }
  const bool isPaid = outcome != Payment::Deferred;
  // The date sets it apart from those of an earlier start with the same seed.
  const std::string id = "LOCAL-" + Random::Guid() + "-" + std::to_string(TrueDate().Ticks());
  kept.transactions.push_back({.id = id, .sku = sku, .date = TrueDate(), .isPaid = isPaid, .renews = settings.renews});
  // Remembered before the game hears of it: should the game stop while it processes the purchase,
  // the next start delivers it again.
  Remember(kept);
  if (isPaid) return Deliver(id);
  listener.purchaseDeferred(Find(sku));
}

void LocalStore::PayDeferred() {
  for (Transaction& waiting : kept.transactions) {
    // Marks each as paid and delivers only those that weren't: of one paid and two waiting, two
    // are delivered.
    if (!std::exchange(waiting.isPaid, true)) DeliverLater(waiting.id);
  }
  Remember(kept);
}

void LocalStore::RefuseDeferred() {
  std::erase_if(kept.transactions, [](const Transaction& waiting) { return !waiting.isPaid; });
  Remember(kept);
}

void LocalStore::CancelSubscriptions() {
  // Cleared for every type of product; only Subscription looks at it.
  for (Transaction& paid : kept.transactions) paid.renews = false;
  Remember(kept);
}

void LocalStore::DeliverLater(const std::string& id) {
  // Not called directly, because Deliver can erase from the transactions while the callers still
  // loop over them.
  Begin("Deliver", 0, [=, this] { Deliver(id); });
}

LocalStore::Transaction* LocalStore::FindTransaction(const std::string& id) {
  // The pointer leads into the list itself, so it must not be used after transactions were added
  // or erased.
  const auto found = std::ranges::find(kept.transactions, id, &Transaction::id);
  return found == kept.transactions.end() ? nullptr : &*found;
}

void LocalStore::Deliver(const std::string& id) {
  const Transaction* transaction = FindTransaction(id);
  // It can be gone by now, refused or consumed by an earlier delivery, since deliveries wait their
  // turn.
  if (!transaction) return;
  const auto definition = std::ranges::find(sold, transaction->sku, &StoreDefinition::id);
  if (definition == sold.end()) return;
  // Google's store hands out what nobody has paid yet, and says so. The others only tell that it waits.
  const bool isGoogle = Platform::IsAndroid() && !Platform::Profile().amazonStore;
  if (!transaction->isPaid && !isGoogle) return listener.purchaseDeferred(Describe(*definition, transaction));
  // Read before the game's code runs, so that `definition` isn't needed after it.
  const bool isConsumed = definition->type == StoreProductType::Consumable;
  // Pending leaves the transaction unfinished, and so does an error thrown by the game, as both
  // skip the lines below.
  if (listener.processPurchase(Describe(*definition, transaction)) == PurchaseProcessingResult::Pending) return;
  if (isConsumed) {
    // A consumed purchase leaves no trace, so Find shows no receipt for it and it can't be
    // restored.
    std::erase_if(kept.transactions, [&](const Transaction& one) { return one.id == id; });
  } else {
    // Looked up anew, because the game may have changed the list during processPurchase and left
    // the earlier pointer stale.
    FindTransaction(id)->isFinished = true;
  }
  Remember(kept);
}

void LocalStore::Restore(std::function<void(bool success)> restored) {
  Record("Restore");
  Begin("Restore", 0.5, [=, this] {
    // Finished ones are delivered again as well, unlike in Initialize.
    for (const Transaction& owned : kept.transactions) DeliverLater(owned.id);
    restored(settings.isReachable);
  });
}

bool LocalStore::IsDeferred(const StoreProduct& product) const {
  const auto found = std::ranges::find(kept.transactions, product.transactionId, &Transaction::id);
  return found != kept.transactions.end() && !found->isPaid;
}

StoreSubscription LocalStore::Subscription(const StoreProduct& product) const {
  const auto bought = std::ranges::find(kept.transactions, product.transactionId, &Transaction::id);
  // All answers stay none here, which is not the same as false.
  if (bought == kept.transactions.end()) return {};
  // At least one day, as a period of 0 would keep the loop below from ever ending.
  const TimeSpan period = TimeSpan::FromDays(std::max(settings.products.Get(bought->sku).days, 1));
  const DateTime now = TrueDate();
  // Bought on 1 March for 7 days and renewing, it ends on 8, 15, then 22 March when today is the
  // 20th, which leaves two days. An end that is exactly now counts as over.
  DateTime end = bought->date + period;
  while (bought->renews && end <= now) end += period;
  const bool isOver = end <= now;
  return {.isSubscribed = !isOver,
          .isExpired = isOver,
          .isCancelled = !bought->renews,
          .isAutoRenewing = bought->renews,
          .remainingTime = isOver ? TimeSpan() : end - now,
          .expireDate = end,
          .cancelDate = bought->renews ? DateTime::Min() : bought->date};
}

void LocalStore::NotifyUnavailable(const std::string& transactionId) { Record("NotifyUnavailable", transactionId); }
