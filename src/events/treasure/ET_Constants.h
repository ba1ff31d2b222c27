#pragma once

#include <string>

#include "rewards/GiftReward.h"

// The ladder of the endless treasure.
struct ET_Constants {
  struct TreasureBoxData {
    struct Reward {
      GiftType type;
      int quantity;
      ReasonLabel reason;
    };

    bool IsFree = true;
    int BgId = 0;  // the picture of a free box
    std::string IAP_Id;
    List<Reward> Rewards;

    List<Shared<GiftReward>> Gifts() const;  // new records each time
  };

  static const List<TreasureBoxData>& Treasures();
  static int Tiers() { return Treasures().Count(); }
  static const TreasureBoxData& Box(int tier) { return Treasures()[static_cast<size_t>(tier - 1)]; }
  // Of the box that is sold as this product; 0 when there is none.
  static int TierOf(const std::string& productId);
};
