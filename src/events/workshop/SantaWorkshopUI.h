#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// Santa greets the player when the workshop opens.
class SantaWorkshopUI : public Component {
 public:
  static void Describe(Members<SantaWorkshopUI>& members);

  Ref<PlaneTweener> tweener;

  void OnClickGoBtn();
};

// The rules in three steps; the presents follow.
class SantaWorkshopHowToPlay : public Component {
 public:
  static void Describe(Members<SantaWorkshopHowToPlay>& members);

  Ref<PlaneTweener> tweener;

  void OnClickCloseButton();
};
