#pragma once

#include <optional>
#include <string>

#include "rewards/GiftReward.h"

// What the player was shown when a purchase began. The store may deliver days later, on the title, when the sale is
// over and the popup long gone; the player then gets this.
struct PurchaseOffer {
  static void Describe(Members<PurchaseOffer>& members);

  List<Shared<GiftReward>> gifts = {};
  // Whatever else the product's feature must know at delivery: which season, which costume, which step of a chain.
  std::string subject = {};
  std::string productId = {};  // set by the purchase
};

// The offers of the purchases that the store has not answered yet, kept on the device.
class OpenOffers {
 public:
  static void Add(const PurchaseOffer& offer);
  // The newest for the product. It is the one that the store's window shows; older ones wait for a deferred payment.
  static std::optional<PurchaseOffer> Take(const std::string& productId);
  static int Count();
};
