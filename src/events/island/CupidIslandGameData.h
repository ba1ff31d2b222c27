#pragma once

#include "engine/assets/DataAsset.h"
#include "rewards/GiftReward.h"

// The numbers are stored.
enum class CupidIslandGiftType { NONE, BOMB, MAGIC, FIREBALL, SNAKE, GEMS, JACKPOT, COMBO, PRELEVELCOMBO, LIFE };

// A reward of the board.
struct CupidIslandTileRewardContainerData {
  static void Describe(Members<CupidIslandTileRewardContainerData>& members);

  CupidIslandGiftType cupidIslandGiftType = CupidIslandGiftType::NONE;
  List<int> quantity;     // by tier
  float probability = 0;  // its weight in a draw; the whole part counts

  // Nothing in the game calls these yet.
  static CupidIslandGiftType GetCupidIslandGiftType(GiftType gift);
  static CupidIslandGiftType GetCupidIslandGiftTypes(const List<Shared<GiftReward>>& gifts);
};

// The rewards of the event, one for each slot.
class CupidIslandRewardContainerDataSO : public DataAsset {
 public:
  static void Describe(Members<CupidIslandRewardContainerDataSO>& members);

  List<CupidIslandTileRewardContainerData> tileRewardContainerList;
};

// A slot of the board. Which one a pick opens is drawn; it has nothing to do with the tile that was touched.
struct CupidIslandTileContainerData {
  static void Describe(Members<CupidIslandTileContainerData>& members);

  bool isTileRewarded = false;  // its gifts have left the board
  bool isTileOpened = false;
  bool isEmptyTile = false;  // a blank in the free set
  CupidIslandTileRewardContainerData rewardContainer = {};

  bool IsBlankNow() const;
};

struct CupidIslandGameData {
  static void Describe(Members<CupidIslandGameData>& members);

  int pickCount = 0;  // left in this set
  List<CupidIslandTileContainerData> tileContainerData;
};
