/*
 * Keeps the owed gifts as one text in Preferences. Each change reads the whole list with All,
 * alters it and stores it again, so nothing has to be kept in step in memory. Book runs a claim
 * and adds its prize at once, and Remove strikes a gift off.
 */
#include "rewards/OwedGifts.h"

#include "core/storage/QivJsonConvert.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "rewards/GiftUI.h"

namespace {

void StoreOwed(const List<OwedGifts::Gift>& gifts) {
  const std::string owed = QivJsonConvert::SerializeObject(gifts);
  QivLog::Info("GiftUI: Saving pending gifts: " + owed);
  Preferences::SetText(GiftUI::PP_KEY_PENDING_GIFTS, owed);
}

}  // namespace

List<OwedGifts::Gift> OwedGifts::All() {
  List<Gift> owed;
  try {
    owed = Records::FromText<List<Gift>>(Preferences::GetText(GiftUI::PP_KEY_PENDING_GIFTS));
  } catch (const std::exception&) {
    QivLog::Error("User Setting is null");
    StoreOwed({});
  }
  // Empty entries go first, because the loop below and the search in Remove look into each record.
  std::erase(owed, nullptr);
  // Marked again on every read, so that MustNotBeLate does not report these gifts when they are
  // given later.
  for (const Gift& gift : owed) gift->isOwed = true;
  return owed;
}

OwedGifts::Prize OwedGifts::Book(const Claim& claim) {
  const Prize prize = claim ? claim() : Prize();
  Add(prize);
  return prize;
}

void OwedGifts::MustNotBeLate([[maybe_unused]] const GiftReward& gift) {
#ifndef NDEBUG
  if (!gift.isOwed && App::IsAnimating()) QivLog::Error(std::string(LATE) + gift.ToText() + "\n" + Log::StackTrace());
#endif
}

void OwedGifts::Add(const List<Gift>& gifts) {
  if (gifts.empty()) return;
  // This check has to come before the marking below, since it passes over gifts that are already
  // owed.
  for (const Gift& gift : gifts) MustNotBeLate(*gift);
  List<Gift> owed = All();
  for (const Gift& gift : gifts) {
    gift->isOwed = true;
    owed.push_back(gift);
  }
  StoreOwed(owed);
}

bool OwedGifts::Remove(const GiftReward& gift) {
  List<Gift> owed = All();
  // Id and value must both match. One entry is struck off, so an equal second one stays owed.
  const auto found =
      std::ranges::find_if(owed, [&](const Gift& one) { return one->Id == gift.Id && one->IsSameValue(gift); });
  if (found == owed.end()) {
    QivLog::Error("RemoveGiftFromPending gift does not exist: " + gift.ToText() + " [in] " +
                  QivJsonConvert::SerializeObject(owed));
    return false;
  }
  owed.erase(found);
  StoreOwed(owed);
  return true;
}
