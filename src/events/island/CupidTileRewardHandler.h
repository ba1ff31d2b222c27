#pragma once

#include "engine/world/Component.h"
#include "events/island/CupidIslandGameData.h"

class Image;
class QivText;
class SkeletonView;

struct CupidTileRewardUI {
  static void Describe(Members<CupidTileRewardUI>& members);

  Ref<Image> spriteReward;
  Ref<QivText> textRewardQuantity;
};

// What lies below a tile's cover: one gift, two with one amount, or a chest for more.
class CupidTileRewardHandler : public Component {
 public:
  static void Describe(Members<CupidTileRewardHandler>& members);

  Ref<GameObject> singleRewardObject, multipleRewardsObject, chestRewardObject;
  CupidTileRewardUI singleRewardItem;
  List<CupidTileRewardUI> multipleRewardItems;
  Ref<SkeletonView> chestAnimation;
  List<Shared<GiftReward>> gifts;

  // Endless lives read as minutes.
  static std::string Amount(GiftType type, int quantity);

  void SetRewardData(const CupidIslandTileRewardContainerData& reward);
  const List<Shared<GiftReward>>& GetGiftsData(const CupidIslandTileRewardContainerData& reward);
  void HideAllRewards();
  void PlayIdleAnim();  // the chest opens
  void StopChestAnim();

 private:
  void SetRewardsUI();
  void PlayAnim(const std::string& name, float timeScale);
};
