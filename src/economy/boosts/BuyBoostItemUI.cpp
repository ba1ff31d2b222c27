/*
 * Fills one row of the boost dialog and passes its tap on. Set works out the price and keeps it in
 * myPrice, which OnClick later hands to BuyBoostPressed, so a row must be set before it is tapped.
 */
#include "economy/boosts/BuyBoostItemUI.h"

#include "core/helpers/Extensions.h"
#include "economy/Amounts.h"
#include "economy/boosts/BoostDialogUI.h"
#include "engine/ui/Image.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(BuyBoostItemUI, QivButtonInteractable) { FIELDS(icon, counterText, costText, gem, count); }

void BuyBoostItemUI::Set(const Ref<Sprite>& picture, int perItemCost, BoostType boostType) {
  icon->sprite = picture;
  counterText->Set("x" + std::to_string(count));
  const bool isFree = IsFree(boostType);
  myPrice = isFree ? 0 : GetCost(perItemCost, count);
  gem->SetActive(!isFree);
  costText->SetMargin(isFree ? 0 : gem->Size().x, 0, 0, 0);
  costText->allowRTL = isFree;
  costText->SetSpacing(isFree ? 0.5f : 0);
  costText->Set(isFree ? TextStrings::Get(Localization::ID_FREE) : std::to_string(myPrice));
}

bool BuyBoostItemUI::IsFree(BoostType boostType) const {
  return Extensions::IsUnlocked(boostType, true) && count == BoostDialogUI::GetFreePackSize(boostType);
}

int BuyBoostItemUI::GetCost(int perItemCost, int count) {
  const int discount = count >= 10 ? 10 : count >= 5 ? 5 : 0;
  // Five at 30 make 150, less 5% is 142, rounded down to 140; ten make 270. The 64-bit product
  // keeps large inputs from overflowing an int before ToAmount.
  int64_t cost = int64_t{perItemCost} * count * (100 - discount) / 100;
  if (discount > 0) cost -= cost % 5;
  return ToAmount(cost * gemsPerCoin);
}

void BuyBoostItemUI::OnClick() {
  QivButtonInteractable::OnClick();
  BoostDialogUI::Instance()->BuyBoostPressed(count, myPrice);
}
