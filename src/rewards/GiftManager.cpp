/*
 * Hands a gift to the animator of the current scene or, where there is none, books it on the spot.
 * The animator gets the callback along with the gift, so it is run by one of the two ways, not
 * both. GiftUI comes back to AwardGiftImmediately when an item lands, so both ways end in the same
 * booking. That method settles what is owed first, then fits the gift to the player's lives, and
 * only then looks for the wallet entry or the boost.
 */
#include "rewards/GiftManager.h"

#include "core/helpers/QivExtensions.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/displays/LifeTimer.h"
#include "engine/sound/AudioClip.h"
#include "engine/world/Time.h"
#include "events/island/GiftUICupidIsland.h"
#include "rewards/GiftUI.h"
#include "rewards/OwedGifts.h"

namespace {

// What shows the flights now. While a dialog has stopped time, or a level runs faster, there is none.
Ref<GiftUI> GiftAnimator() { return GiftUI::HasInstance() && Time::Scale() == 1 ? GiftUI::Instance() : nullptr; }

// The island has an animator of its own, under the same two conditions; GiftUI doesn't stand in
// for it when it is absent.
Ref<GiftUICupidIsland> IslandAnimator() {
  return GiftUICupidIsland::HasInstance() && Time::Scale() == 1 ? GiftUICupidIsland::Instance() : nullptr;
}

// DOUBLE_KEY is matched by hand, the rest by ToBoostType. BoostType::None means that the gift is
// no boost, which CanGive and AwardGiftImmediately rely on.
BoostType BoostOf(GiftType gift) {
  return gift == GiftType::DOUBLE_KEY ? BoostType::DoubleCollectiable : QivExtensions::ToBoostType(gift);
}

// What goes into the wallet; all else is a boost.
struct Booking {
  GiftType type;
  // A plain function pointer is enough since the entries capture nothing, and it lets the table be
  // constexpr.
  void (*book)(ItemManager& wallet, const GiftReward& gift);
};
using Wallet = ItemManager;
constexpr Booking bookings[] = {
    {GiftType::GEMS, [](Wallet& wallet, const GiftReward& gift) { wallet.AddGems(gift.quantity, gift.reason); }},
    {GiftType::PIGGY_GEMS,
     [](Wallet& wallet, const GiftReward& gift) { wallet.AddPiggyGems(gift.quantity, gift.reason); }},
    {GiftType::LIFE, [](Wallet& wallet, const GiftReward& gift) { wallet.AddLife(gift.quantity, true, false); }},
    {GiftType::INFINITE_LIFE,
     [](Wallet& wallet, const GiftReward& gift) { wallet.SetInfinite(static_cast<float>(gift.quantity)); }},
    {GiftType::PLUS_TEN_BUBBLES,
     [](Wallet& wallet, const GiftReward& gift) { wallet.AddPlusTenBubbles(gift.quantity); }},
    {GiftType::PLUS_THREE_BUBBLES,
     [](Wallet& wallet, const GiftReward& gift) { wallet.AddPlusBubbles(gift.quantity); }},
};

const Booking* FindBooking(GiftType type) {
  const auto found = std::ranges::find(bookings, type, &Booking::type);
  return found == std::end(bookings) ? nullptr : found;
}

}  // namespace

void GiftManager::GiveGift(Gift gift, Place initialPos, Action<> onAwarded, Ref<AudioClip> rewardSound,
                           bool isPremium) {
  if (const auto animator = GiftAnimator()) {
    animator->GiveGift(gift, initialPos, onAwarded, true, true, rewardSound, false, isPremium);
  } else {
    AwardAll({gift}, onAwarded);
  }
}

void GiftManager::GiveTourneyGift(Gift gift, bool isLastReward, Place initialPos, Action<> onAwarded) {
  if (const auto animator = GiftAnimator()) {
    animator->GiveTourneyGift(gift, isLastReward, initialPos, onAwarded);
  } else {
    AwardAll({gift}, onAwarded);
  }
}

void GiftManager::GiveTundrelPassGift(Gift gift, Place initialPos, Action<> onAwarded) {
  if (const auto animator = GiftAnimator()) {
    animator->GiveGift(gift, initialPos, onAwarded, true, true, nullptr, true);
  } else {
    AwardAll({gift}, onAwarded);
  }
}

void GiftManager::GiveGifts(List<Gift> gifts, Action<> onAwarded, bool isPremium) {
  if (const auto animator = GiftAnimator()) {
    // The 0 is yPos, which GiftUI takes as a wish to start from its own position.
    animator->GiveGifts(gifts, onAwarded, 0, isPremium);
  } else {
    AwardAll(gifts, onAwarded);
  }
}

void GiftManager::GiveGiftInSequence(List<Gift> gifts, Place initialPos, bool highLight,
                                     std::optional<float> delayInSeq, Action<> onAwarded) {
  if (const auto animator = GiftAnimator()) {
    animator->GiveGiftsInSequence(gifts, initialPos, highLight, delayInSeq, onAwarded);
  } else {
    AwardAll(gifts, onAwarded);
  }
}

void GiftManager::GiveGiftsInBurst(List<Gift> gifts, Place initialPos, Action<> onAwarded, Place secPos) {
  if (const auto animator = GiftAnimator()) {
    animator->GiveGiftInBurst(gifts, initialPos, onAwarded, secPos);
  } else {
    AwardAll(gifts, onAwarded);
  }
}

void GiftManager::GiveCupidIslandGift(Gift gift, Place initialPos, Action<> onAwarded) {
  // The return keeps AwardAll from booking the same gift a second time.
  if (const auto animator = IslandAnimator()) return animator->GiveGift(gift, initialPos, onAwarded);
  AwardAll({gift}, onAwarded);
}

void GiftManager::GiveCupidIslandGifts(List<Gift> gifts, CupidIslandGiftType type, Place initialPos,
                                       Action<> onAwarded) {
  if (const auto animator = IslandAnimator()) return animator->GiveGifts(gifts, type, initialPos, onAwarded);
  AwardAll(gifts, onAwarded);
}

void GiftManager::AddGems(int gems, ReasonLabel label, Place initialPos) {
  GiveGift(MakeShared<GiftReward>(GiftType::GEMS, gems, label), initialPos);
}

void GiftManager::AddLife(int life, ReasonLabel label) {
  GiveGift(MakeShared<GiftReward>(GiftType::LIFE, life, label));
}

void GiftManager::AwardAll(const List<Gift>& gifts, const Action<>& onAwarded) {
  // Everything is booked before the callback, so it sees the final balance. An empty list still
  // runs it.
  for (const Gift& gift : gifts) AwardGiftImmediately(gift);
  onAwarded();
}

// Asks the same two lookups as AwardGiftImmediately, so a kind added to the table passes here
// without further work.
bool GiftManager::CanGive(GiftType type) { return FindBooking(type) || BoostOf(type) != BoostType::None; }

// Lives that are back already come first, since given ones begin the wait for the next anew.
GiftManager::Gift GiftManager::Fitting(const Gift& gift) {
  // Three lives for a player who is at the cap become 3 * 5 = 15 minutes.
  constexpr int minutesPerLife = 5;
  if (gift->type != GiftType::LIFE) return gift;
  LifeTimer::GiveDueLifes();
  if (ItemManager::Instance()->GetLife() < ItemManager::CapOfLife()) return gift;
  // This is a new record with its own Id and without the owed mark, so the original is what has to
  // be looked up in OwedGifts.
  return MakeShared<GiftReward>(GiftType::INFINITE_LIFE, gift->quantity * minutesPerLife, gift->reason);
}

void GiftManager::AwardGiftImmediately(const Gift& given) {
  OwedGifts::MustNotBeLate(*given);
  // An owed gift is booked only if it could still be taken out of OwedGifts, so a second call for
  // the same record adds nothing. This has to use the record as given, before Fitting may replace
  // it.
  if (given->isOwed && !OwedGifts::Remove(*given)) return;
  const Gift gift = Fitting(given);
  if (gift->type == GiftType::SNOWBALL) return;  // the workshop counts them itself
  if (const Booking* booking = FindBooking(gift->type)) return booking->book(*ItemManager::Instance(), *gift);
  const BoostType boost = BoostOf(gift->type);
  if (boost == BoostType::None) return QivLog::Error("Invalid gift: " + gift->ToText());
  BoostManager::Instance()->AddBoost(boost, gift->quantity, false, gift->reason, true, 0);
}
