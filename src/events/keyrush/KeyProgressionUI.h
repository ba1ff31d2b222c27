#pragma once

#include "engine/world/Component.h"

class PlaneTweener;
class QivText;
class Slider;

// The keys of the chest and of this level, shown for a moment when a fruit has given one.
class KeyProgressionUI : public Component {
 public:
  static void Describe(Members<KeyProgressionUI>& members);

  Ref<QivText> Progression;
  Ref<Slider> ProgressionSlider;
  float ActiveTime = 1;  // seconds

  void Show();
  void UpdateHUD();

 private:
  Task<> CloseSoon();
};
