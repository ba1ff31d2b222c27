/*
 * Holds the ladder of the endless treasure and finds boxes in it. The order of the rows is the
 * order of the tiers. Tiers count from 1 and rows from 0, a shift that Box makes, so TierOf can
 * work in tiers alone. ET_Box tells boxes apart by their address, which is why the list is built
 * once and handed out by reference.
 */
#include "events/treasure/ET_Constants.h"

#include "monetization/store/ProductIds.h"
#include "rewards/ReasonLabel.h"

List<Shared<GiftReward>> ET_Constants::TreasureBoxData::Gifts() const {
  List<Shared<GiftReward>> gifts;
  for (const Reward& reward : Rewards) {
    // The reason comes from the reward and not from the box, so the gifts of one box can differ in
    // it.
    gifts.push_back(MakeShared<GiftReward>(reward.type, reward.quantity, reward.reason));
  }
  return gifts;
}

// The list is made at the first call and lives until the program ends, so pointers to its rows
// stay valid. BgId is an index into the giftSprites of ET_Box and must stay within them; it is
// read for free boxes only. A row added in the middle moves all later tiers up by one.
const List<ET_Constants::TreasureBoxData>& ET_Constants::Treasures() {
  using enum GiftType;
  using Ids = ProductIds;
  // Short names for the table. A free box may hold paid rewards: tier 8 has 2800 gems as paid
  // beside two free rewards.
  constexpr auto free = ReasonLabel::EndlessTreasure, paid = ReasonLabel::EndlessTreasure_Paid;
  // clang-format off
  static const List<TreasureBoxData> ladder = {
      {true, 0, "", {{BOMB, 1, free}, {FIREBALL, 1, free}}},
      {true, 1, "", {{BOMB, 2, free}}},
      {true, 2, "", {{BOMB, 2, free}, {COLORFUL, 2, free}}},
      {false, 0, Ids::ENDLESS_TREASURE, {{BOMB, 3, paid}, {COLORFUL, 3, paid}, {FIREBALL, 3, paid}, {GEMS, 1500, paid}}},
      {true, 0, "", {{GEMS, 1500, free}, {BOMB, 2, free}, {FIREBALL, 2, free}}},
      {true, 1, "", {{COLORFUL, 3, free}, {BOMB, 1, free}}},
      {false, 0, Ids::ENDLESS_TREASURE_2, {{GEMS, 3000, paid}, {BOMB, 3, paid}, {COLORFUL, 3, paid}, {FIREBALL, 3, paid}}},
      {true, 2, "", {{GEMS, 2800, paid}, {COLORFUL, 2, free}, {BOMB, 2, free}}},
      {true, 0, "", {{BOMB, 2, free}, {COLORFUL, 2, free}, {FIREBALL, 2, free}}},
      {true, 1, "", {{GEMS, 1500, free}, {FIREBALL, 2, free}}},
      {true, 2, "", {{BOMB, 2, free}, {FIREBALL, 2, free}}},
      {false, 0, Ids::ENDLESS_TREASURE_3, {{BOMB, 4, paid}, {FIREBALL, 4, paid}, {COLORFUL, 4, paid}, {GEMS, 4000, paid}}},
      {true, 0, "", {{FIREBALL, 1, free}, {COLORFUL, 3, free}}},
      {true, 1, "", {{BOMB, 2, free}, {GEMS, 2000, paid}}},
      {true, 2, "", {{GEMS, 300, free}, {COLORFUL, 1, free}, {FIREBALL, 1, free}}},
      {false, 0, Ids::ENDLESS_TREASURE_4, {{GEMS, 1500, paid}, {BOMB, 3, paid}, {COLORFUL, 3, paid}, {FIREBALL, 3, paid}}},
      {true, 0, "", {{GEMS, 2500, paid}}},
      {true, 1, "", {{FIREBALL, 2, free}, {COLORFUL, 2, free}, {BOMB, 2, free}}},
      {true, 2, "", {{GEMS, 300, free}, {FIREBALL, 3, free}}},
      {true, 0, "", {{COLORFUL, 2, free}, {BOMB, 3, paid}}},
      {true, 1, "", {{BOMB, 1, free}, {FIREBALL, 1, free}, {COLORFUL, 1, free}, {GEMS, 300, free}}},
      {false, 0, Ids::ENDLESS_TREASURE_5, {{BOMB, 4, paid}, {FIREBALL, 3, paid}, {COLORFUL, 3, paid}, {GEMS, 3500, paid}}},
      {true, 2, "", {{BOMB, 1, free}, {COLORFUL, 3, free}}},
      {true, 0, "", {{FIREBALL, 2, free}, {BOMB, 3, free}}},
      {true, 1, "", {{GEMS, 300, free}, {BOMB, 3, free}}},
  };
  // clang-format on
  return ladder;
}

// Returns the first match, so a product should stand in one row only. ENDLESS_TREASURE_2 is sold
// in the seventh row and gives 7.
int ET_Constants::TierOf(const std::string& productId) {
  for (int tier = 1; tier <= Tiers(); tier++) {
    if (!Box(tier).IsFree && Box(tier).IAP_Id == productId) return tier;
  }
  // No box has tier 0, and Box(0) would reach outside the list, so callers must test for it first.
  return 0;
}
