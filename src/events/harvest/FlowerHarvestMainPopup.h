#pragma once

#include "engine/culture/DateTime.h"
#include "engine/world/Component.h"

class Animator;
class Image;
class PlaneTweener;
class QIVprogressBar;
class QivText;
class SkeletonView;
class Sprite;

// A flower of the shop.
class FlowerHarvestFlower : public Component {
 public:
  static void Describe(Members<FlowerHarvestFlower>& members);

  Ref<Sprite> deadSprite;
  bool IsDead = false;

  void SetDead() { Look(true); }
  void SetAlive() { Look(false); }

 private:
  void Look(bool dead);

  Ref<Sprite> aliveSprite;  // the one of its template
  Ref<Image> imageComp;
};

// The flower shop: the coins and the water that are left, and flowers that wither as the coins go. The first time it
// teaches the event in five steps.
class FlowerHarvestMainPopup : public Component {
 public:
  static void Describe(Members<FlowerHarvestMainPopup>& members);

  List<Ref<FlowerHarvestFlower>> flowers;  // the first ones wither first
  Ref<FlowerHarvestFlower> centerFlower;   // only in the lesson
  Ref<QIVprogressBar> progressBarCoin, progressBarWater;
  Ref<QivText> coinCountText, timerText;
  Ref<Animator> wateringAnimation;
  Ref<SkeletonView> duvessaSkeletonAnimation;
  List<Ref<GameObject>> tutorials;
  List<Ref<FlowerHarvestFlower>> flowersAlive;

  void SetFlowers();
  void StartTutorial() { ShowTutorial(0); }
  void ShowTutorial(int step);
  void Close();
  void OnClickClose() { Close(); }
  void OnClickInfo();
  void OnTimerUpdate(TimeSpan left);
  void OnEventEnded() { Close(); }

 private:
  void OnCreated() override;
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void ShowAmounts();
  Task<> WaterFlowers();

  Ref<PlaneTweener> tweener;
  bool closing = false;
};
