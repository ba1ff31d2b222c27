#pragma once

#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"

class Image;
class RichText;

// One of the workshop's four presents.
class SW_TierReward : public Component {
 public:
  static void Describe(Members<SW_TierReward>& members);

  Ref<Image> shinyBg;  // while its gifts fly
  Ref<GameObject> collectedMark;
  int rewardTier = 0;
  bool isUnlocked = false;

  void UnLockReward();
  void LockReward();
  // When the popup opens. The present itself opens a moment later.
  void BookReward();
  void CollectReward();

 private:
  void OnEnabled() override { LockReward(); }

  OwedGifts::Prize prize;  // until it flies
};

// The player's snowballs on a bar of four parts, each with its present. Those that he has reached open by themselves.
class SantsWorkshopRewards : public Component {
 public:
  static void Describe(Members<SantsWorkshopRewards>& members);

  Ref<Image> greenImg, yellowImg, orangeImg, redImg;
  Ref<RichText> greenTxt, yellowTxt, orangeTxt, redTxt;
  Ref<RichText> totalTxt;
  List<Ref<SW_TierReward>> lockedRewards;  // by tier
  int totalSnowBalles = 0;

  void Show();
  void SetProgressBar();
  void UnLockRewards();
  void OnClickCloseBtn();
  void OnClickInfo();
  void OnTestButtonClicked();

 private:
  void OnEnabled() override { Show(); }
};
