/*
 * Shows costumes as tiles, in the pack's list and on the selection screen. Both kinds share
 * CostumeTile::Show for portrait, lock and perk, then set their own marks. A tap raises an event
 * for others to handle, and the count of watched videos is kept in Preferences per costume.
 */
#include "economy/costumes/CostumeCells.h"

#include "config/UnlockManager.h"
#include "economy/costumes/CostumeCard.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/records/EnumNames.h"
#include "engine/ui/Image.h"
#include "rewards/GiftReward.h"

COMPONENT(CostumeTile, QivButtonInteractable) { FIELDS(icon, cardBG, tickMark, lockIcon, perkGift, grayMat); }

void CostumeTile::Show(Costume shown, bool isOwned) {
  costume = shown;
  icon->sprite = CostumeCard::Portrait(costume);
  icon->material = cardBG->material = isOwned ? nullptr : grayMat;
  lockIcon->SetActive(!isOwned);
  perkGift->Show(costume.skin);
}

COMPONENT(CostumeCell, CostumeTile) {}

void CostumeCell::Set(Costume shown, bool isOwned) {
  Show(shown, isOwned);
  tickMark->SetActive(isOwned);
}

void CostumeCell::OnClick() {
  CostumeTile::OnClick();
  // Skins below 4 have no perk to explain.
  if (costume.skin < CostumeConstants::StartingIndexForRareCostume) return;
  CostumePackManager::OnPerkRewardToastInvoked->Raise(costume.skin, costume.character);
}

COMPONENT(CharacterCell, CostumeTile) { FIELDS(Index, maxAdCount, showOnlyifUnlocked, selectedFrame); }

void CharacterCell::SetupCell(bool selected, bool owned, CharacterTheme character) {
  IsUnlocked = owned;
  // A selected costume that isn't owned doesn't count as worn, so it gets neither tick nor frame.
  IsEquipped = selected && owned;
  gameObject->SetActive(owned || !showOnlyifUnlocked);
  Show({Index, character}, owned);
  tickMark->SetActive(IsEquipped);
  selectedFrame->SetActive(IsEquipped);
  const auto perk = CostumeConstants::Perk(Index);
  // Even on an owned costume the perk stays grey until the boost it needs is unlocked.
  const bool isOfUse = perk && UnlockManager::Instance()->IsUnlocked(CostumePackManager::RequiredBoost(*perk));
  perkGift->giftIcon->material = isOfUse ? nullptr : grayMat;
}

void CharacterCell::OnClick() {
  CostumeTile::OnClick();
  OnCellClicked.Raise(this);
}

namespace {

std::string AdCountKey(Costume costume) {
  // The key holds character and skin, so both characters count separately. Changing its form would
  // lose the stored counts.
  return EnumName(costume.character) + "AdCount_Cell_" + std::to_string(costume.skin);
}

}  // namespace

int CharacterCell::AdCount(Costume costume) { return Preferences::GetInt(AdCountKey(costume)); }
void CharacterCell::SetAdCount(Costume costume, int count) { Preferences::SetInt(AdCountKey(costume), count); }
