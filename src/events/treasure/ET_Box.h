#pragma once

#include "engine/world/Component.h"
#include "events/treasure/ET_Constants.h"

class Image;
class QivText;
class Sprite;

// What a box holds, one slot a reward.
class ET_BoxContents : public Component {
 public:
  void SetData(const ET_Constants::TreasureBoxData& box);
  void Reset();

 protected:
  List<Ref<GameObject>> slots;
  List<Ref<QivText>> amounts;
  List<Ref<Image>> icons;
};

class ET_Box_OpenRewardsUI : public ET_BoxContents {
 public:
  static void Describe(Members<ET_Box_OpenRewardsUI>& members);
};

class ET_Box_ChestUI : public ET_BoxContents {
 public:
  static void Describe(Members<ET_Box_ChestUI>& members);
};

// One step of the ladder.
class ET_Box : public Component {
 public:
  static void Describe(Members<ET_Box>& members);

  Ref<ET_Box_ChestUI> chestPanel;              // of a box that is sold
  Ref<ET_Box_OpenRewardsUI> openRewardsPanel;  // of a free one
  Ref<Image> OuterBg, giftImg;
  Ref<Sprite> paidRewardOuterBg, freeRewardOuterBg;
  List<Ref<Sprite>> giftSprites;
  Ref<QivText> priceTxt;
  Ref<GameObject> lockedBtn, unlockedBtn, unlockBurst;
  const ET_Constants::TreasureBoxData* rewardData = nullptr;  // a row of the constant table

  void SetData(const ET_Constants::TreasureBoxData& data, bool locked);
  void Hide();
  void OnBuySuccessfull();
  void OnClaimBtnClick();
  void ShowLockedToast();

 private:
  Task<> Unlock(bool locked);
};
