/*
 * Sends gifts from the board to the entries of a bar and records them as owed before anything
 * moves. GiveGift and GiveGifts both end in GiveGiftCalling, which books the gift through Collect,
 * lets a copy of the entry's mover fly and raises the entry's count when it lands. pendingGifts
 * holds one running total for each kind, and that same total is what goes to OwedGifts. Leaving
 * the island clears the bar and the totals before GiftUI awards what is pending.
 */
#include "events/island/GiftUICupidIsland.h"

#include "events/island/CupidTileRewardHandler.h"
#include "rewards/GiftUI.h"
#include "rewards/MoveMe.h"
#include "rewards/OwedGifts.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(GiftRewardDataDisplay, Component) {
  members("giftType", &GiftRewardDataDisplay::GiftType);
  FIELDS(mover, giftCount);
}

void GiftRewardDataDisplay::SetGiftRewardData(const GiftReward& gift) {
  SetActive(true);
  count += gift.quantity;
  giftCount->Set(CupidTileRewardHandler::Amount(GiftType, count));
}

void GiftRewardDataDisplay::SetObject() { giftCount->Set(std::to_string(count)); }

void GiftRewardDataDisplay::SetActive(bool shown) {
  gameObject->SetActive(shown);
  // Hiding forgets the count, while showing keeps it. SetGiftRewardData relies on that, as it
  // shows the entry before it adds.
  if (!shown) count = 0;
}

COMPONENT(GiftUICupidIsland, Component) { FIELDS(bottomUI, giftRewardDataDisplays); }

void GiftUICupidIsland::GiveGift(const Gift& gift, Place from, const Action<>& onArrived) {
  isComboGift = false;
  GiveGiftCalling(gift, from, onArrived);
}

// Left, right and middle, three in a row.
void GiftUICupidIsland::GiveGifts(const List<Gift>& gifts, CupidIslandGiftType kind, Place from,
                                  const Action<>& onArrived) {
  // Set before the loop, because GiveGiftCalling takes the item's size from it.
  isComboGift = gifts.size() == 2;
  const bool isWide = kind == CupidIslandGiftType::JACKPOT || kind == CupidIslandGiftType::PRELEVELCOMBO;
  const Vector3 step = isWide ? GIFT_X_DELTA_JACKPOT : GIFT_X_DELTA_NORMAL;
  // Two gifts stand at -1 and 1, a lone one at 0. A fourth has i = 3, so it starts the next row at
  // -1, one GIFT_Y_DELTA up.
  const float columns[] = {gifts.size() > 1 ? -1.0f : 0.0f, 1, 0};
  for (size_t i = 0; i < gifts.size(); i++) {
    const Vector3 offset = step * columns[i % 3] + GIFT_Y_DELTA * static_cast<float>(i / 3);
    // Only the last gift carries onArrived, so a set doesn't report once for each of its gifts.
    GiveGiftCalling(gifts[i], from ? Place(*from + offset) : from, i + 1 == gifts.size() ? onArrived : Action<>());
  }
}

void GiftUICupidIsland::GiveGiftCalling(const Gift& gift, Place from, const Action<>& onArrived) {
  Collect(*gift);
  const auto found =
      std::ranges::find_if(giftRewardDataDisplays, [&](const auto& one) { return one->GiftType == gift->type; });
  if (found == giftRewardDataDisplays.end()) return QivLog::Error("Invalid gift: " + gift->ToText());
  const Ref<GiftRewardDataDisplay> entry = *found;
  const Ref<MoveMe> item = GameObject::Copy(*entry->mover->gameObject, gameObject)->Get<MoveMe>();
  constexpr float unit = 62;  // of the canvas, for a size of 1
  item->minSize = item->maxSize = unit * (isComboGift ? 0.9f : 1.38f);
  item->destination = entry->gameObject;
  item->travelTime = TRAVEL_TIME;
  item->toSpawn = item->normalFlare = nullptr;
  if (from) item->gameObject->SetPosition({from->x, from->y, 0});
  item->Show(gift->GetRewardText(), [self = Ref(this), gift, onArrived] {
    // The flight can outlast this object, so nothing is called once it is gone.
    if (!self) return;
    onArrived();
    self->SetGiftRewardAfter(*gift);
  });
  CallLater(this, &GiftUICupidIsland::ShowBar, 1);
}

// What is owed of one kind becomes one gift. One that an arrival has paid meanwhile is only shown.
void GiftUICupidIsland::Collect(const GiftReward& gift) {
  // Says whether a quantity may still be counted. A gift not marked as owed counts. An owed one
  // counts only if its Id is still on the list, and it is taken off here so that it can be added
  // again within the total.
  const auto takeOwed = [](const GiftReward& one) {
    const auto isIt = [&](const Gift& owed) { return owed->Id == one.Id; };
    return !one.isOwed || (std::ranges::any_of(OwedGifts::All(), isIt) && OwedGifts::Remove(one));
  };
  if (!takeOwed(gift)) return;
  // A total of 5 that is still owed and a gift of 3 become one of 8. If the 5 were paid meanwhile,
  // the total starts again at 3.
  auto total = std::ranges::find_if(pendingGifts, [&](const Gift& one) { return one->type == gift.type; });
  if (total == pendingGifts.end())
    total = pendingGifts.insert(total, MakeShared<GiftReward>(gift.type, 0, gift.reason));
  (*total)->quantity = gift.quantity + (takeOwed(**total) ? (*total)->quantity : 0);
  OwedGifts::Add({*total});
}

void GiftUICupidIsland::SetGiftRewardAfter(const GiftReward& gift) {
  for (const auto& entry : giftRewardDataDisplays) {
    if (entry->GiftType == gift.type) entry->SetGiftRewardData(gift);
  }
}

void GiftUICupidIsland::ShowBar() {
  if (!bottomUI->gameObject->IsActive()) bottomUI->Show();
}

// Also those of a set that isn't finished.
void GiftUICupidIsland::OnCloseCupidIsland() {
  SetGiftRewardOff();
  // Drops only the running totals kept here and leaves OwedGifts as it is.
  pendingGifts.clear();
  GiftUI::Instance()->AwardPendingGifts();
}

void GiftUICupidIsland::SetGiftRewardOff() {
  // Calls off a ShowBar that is still waiting, which would bring the bar back after it was hidden.
  CancelCalls();
  for (const auto& entry : giftRewardDataDisplays) entry->SetActive(false);
  bottomUI->gameObject->SetActive(false);
}
