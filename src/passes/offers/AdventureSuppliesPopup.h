#pragma once

#include "engine/world/GameObject.h"

class PlaneTweener;
class QivText;

// Sells the supplies, and then hands them out day by day.
class AdventureSuppliesPopup : public Component {
 public:
  static void Describe(Members<AdventureSuppliesPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<GameObject> buyButton, timerButton, collectBtn;
  Ref<QivText> priceText, timerText;
  List<Ref<GameObject>> day1bgs;           // on offer, due, taken
  List<Ref<GameObject>> day2bgs, day3bgs;  // due, and else
  List<Ref<GameObject>> ticks;
  Ref<GameObject> popupBgSmall, popupBgLarge, buyDescText;
  Ref<PlaneTweener> rewardPopup;
  Ref<GameObject> rewardPos;

  void OnBuyClicked();
  void OnCollectClicked();
  // Nobody leaves a claim behind.
  void OnCloseClicked();
  // Until the gifts have arrived.
  void ShowRewardPopup();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnRewardsClaimed();
  void RefreshUI();
};
