/*
 * Describes the data of the board's slots and rewards by field name and sorts gifts into the
 * island's own reward kinds. Single gifts are looked up in a table, while bundles are told apart
 * by their size alone.
 */
#include "events/island/CupidIslandGameData.h"

#include "events/island/CupidIslandManager.h"

void CupidIslandTileRewardContainerData::Describe(Members<CupidIslandTileRewardContainerData>& members) {
  members("cupidIslandGiftType", &CupidIslandTileRewardContainerData::cupidIslandGiftType);
  members("quantity", &CupidIslandTileRewardContainerData::quantity);
  members("probability", &CupidIslandTileRewardContainerData::probability);
}

CupidIslandGiftType CupidIslandTileRewardContainerData::GetCupidIslandGiftType(GiftType gift) {
  using Kind = CupidIslandGiftType;
  constexpr std::pair<GiftType, Kind> kinds[] = {
      {GiftType::GEMS, Kind::GEMS},         {GiftType::BOMB, Kind::BOMB},   {GiftType::COLORFUL, Kind::MAGIC},
      {GiftType::FIREBALL, Kind::FIREBALL}, {GiftType::SNAKE, Kind::SNAKE}, {GiftType::INFINITE_LIFE, Kind::LIFE}};
  const auto* found = std::ranges::find(kinds, gift, &std::pair<GiftType, Kind>::first);
  // A gift that the table doesn't list becomes NONE, so a new GiftType needs a row above to be
  // recognised.
  return found == std::end(kinds) ? Kind::NONE : found->second;
}

// Looks only at the count: two gifts make COMBO, three make PRELEVELCOMBO, and any other number,
// including none or one, falls through to JACKPOT.
CupidIslandGiftType CupidIslandTileRewardContainerData::GetCupidIslandGiftTypes(const List<Shared<GiftReward>>& gifts) {
  if (gifts.size() == 2) return CupidIslandGiftType::COMBO;
  return gifts.size() == 3 ? CupidIslandGiftType::PRELEVELCOMBO : CupidIslandGiftType::JACKPOT;
}

DATA_ASSET(CupidIslandRewardContainerDataSO) {
  members("tileRewardContainerList", &CupidIslandRewardContainerDataSO::tileRewardContainerList);
}

void CupidIslandTileContainerData::Describe(Members<CupidIslandTileContainerData>& members) {
  members("isTileRewarded", &CupidIslandTileContainerData::isTileRewarded);
  members("isTileOpened", &CupidIslandTileContainerData::isTileOpened);
  members("isEmptyTile", &CupidIslandTileContainerData::isEmptyTile);
  members("rewardContainer", &CupidIslandTileContainerData::rewardContainer);
}

bool CupidIslandTileContainerData::IsBlankNow() const {
  // The mark itself stays set. From tier 1 on, the same slot no longer counts as blank and its
  // reward is used.
  return isEmptyTile && CupidIslandManager::CupidIslandEventCurrentTier == 0;
}

void CupidIslandGameData::Describe(Members<CupidIslandGameData>& members) {
  members("pickCount", &CupidIslandGameData::pickCount);
  members("tileContainerData", &CupidIslandGameData::tileContainerData);
}
