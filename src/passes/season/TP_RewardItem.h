#pragma once

#include "engine/world/Component.h"

class Image;
class QivText;
class Sprite;
class TP_TierRow;
class TweenMe;

// The free or the paid reward of a tier, and the place where it is taken.
class TP_RewardItem : public Component {
 public:
  static void Describe(Members<TP_RewardItem>& members);

  bool isPaid = false;
  int currentTier = 0;
  Ref<TP_TierRow> parentRow;
  Ref<GameObject> collectGO, lockGO, checkMarkGO, emptyReward;
  Ref<Image> chestReward;  // stands for three gifts or more
  Ref<Sprite> closedChest;
  // By slot.
  List<Ref<GameObject>> rewardsCount, infinityGO;
  List<Ref<Image>> rewardsImages;
  List<Ref<QivText>> counts;

  void SetData(int tier);
  void CollectFreeReward();
  void CollectFirstFreeReward();
  void CollectPaidReward();
  void ShowTundrelPassPurchasePopUp();
  void FreeTierRewardInfo();
  void PaidTierRewardInfo();

 private:
  // How many gifts there are.
  int ShowReward();
  void TakeFreeReward();
  void ReportFailure() const;
};

// Lists what a chest holds.
class TP_ChestUI : public Component {
 public:
  static void Describe(Members<TP_ChestUI>& members);

  Ref<TweenMe> tweenMe;
  // By slot.
  List<Ref<GameObject>> infoObjRewards, infinteObjRewards;
  List<Ref<QivText>> infoObjRewardsTxt;
  List<Ref<Image>> infoObjRewardsIcon;

  void SetData(int tier, bool paid);
};
