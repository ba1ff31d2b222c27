/*
 * Keeps the offers of open purchases in the device's preferences. Each call reads the whole list
 * from there, and Add and Take write it back, so nothing is held in memory between calls.
 */
#include "monetization/store/PurchaseOffer.h"

#include "core/storage/QivJsonConvert.h"

void PurchaseOffer::Describe(Members<PurchaseOffer>& members) {
  members("productId", &PurchaseOffer::productId);
  members("gifts", &PurchaseOffer::gifts);
  members("subject", &PurchaseOffer::subject);
}

namespace {

constexpr const char* PP_KEY_OPEN_OFFERS = "BillingManager.OpenOffers";

List<PurchaseOffer> StoredOffers() {
  return QivJsonConvert::DeserializeObscuredPrefs<List<PurchaseOffer>>(PP_KEY_OPEN_OFFERS);
}

}  // namespace

void OpenOffers::Add(const PurchaseOffer& offer) {
  List<PurchaseOffer> offers = StoredOffers();
  // Newest first, so the search in Take meets the latest offer of a product before older ones.
  offers.insert(offers.begin(), offer);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_OPEN_OFFERS, offers);
}

std::optional<PurchaseOffer> OpenOffers::Take(const std::string& productId) {
  List<PurchaseOffer> offers = StoredOffers();
  const auto found = std::ranges::find(offers, productId, &PurchaseOffer::productId);
  if (found == offers.end()) return std::nullopt;
  // Copied before the erase, which invalidates the iterator. Older offers of the same product
  // stay.
  PurchaseOffer offer = *found;
  std::erase(offer.gifts, nullptr);
  offers.erase(found);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_OPEN_OFFERS, offers);
  return offer;
}

int OpenOffers::Count() { return StoredOffers().Count(); }
