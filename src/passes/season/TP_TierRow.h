#pragma once

#include "engine/world/GameObject.h"

class Image;
class QivText;
class TP_RewardItem;

// One tier in the list: its number between its two rewards.
class TP_TierRow : public Component {
 public:
  static void Describe(Members<TP_TierRow>& members);

  Ref<TP_RewardItem> FreeRewards, PaidRewards;
  Ref<Image> hexagon;
  Ref<QivText> tierCount, currenttierCount;
  Ref<GameObject> blackShadow, divider, blueArrow;
  Ref<GameObject> tierReadyTimerPanel;
  Ref<QivText> tierReadyTimer;
  List<Ref<GameObject>> currentTierBgs;

  void SetData(int tier);
  void SetUIForLastGift(int tier);
  // Of the current tier, until its day has come.
  void UpdateTimer();
  void ShowArrow() { blueArrow->SetActive(true); }
};
