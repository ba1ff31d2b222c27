#pragma once

#include <functional>

#include "rewards/GiftReward.h"

// What the player has won or paid for and not got yet. A feature has its prize booked in the very step that takes the
// payment, spends the spin or accepts the claim:
//   const auto prize = OwedGifts::Book(claim);
//   ...  // the wheel turns, the chest opens
//   GiftManager::Instance()->GiveGifts(prize);  // the same records, in any formation
// A record that was booked is paid once, however often it is given. What nobody gives comes at the next arrival on the
// map. The list lives on the device alone, so it needs no scene.
class OwedGifts {
 public:
  using Gift = Shared<GiftReward>;
  using Prize = List<Gift>;
  // Moves the feature's record on and returns what that has earned: nothing when it was taken before. It may run when
  // the screen has gone, so it holds values only.
  using Claim = std::function<Prize()>;

  static Prize Book(const Claim& claim);
  static void Add(const List<Gift>& gifts);
  static List<Gift> All();
  // A debug build reports a gift that is given by a tween, an animation or a delayed call and was not owed before: a
  // game that ends a moment earlier would have lost it.
  static constexpr std::string_view LATE = "This gift should have been owed since the player earned it: ";
  static void MustNotBeLate(const GiftReward& gift);
  // For whoever books the gift; false when it was paid already.
  static bool Remove(const GiftReward& gift);
};
