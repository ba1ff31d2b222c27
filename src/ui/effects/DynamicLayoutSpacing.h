#pragma once

#include "engine/world/Component.h"

class LayoutGroup;

// Spaces the items of a layout by its width: on narrow ones they overlap a little.
class DynamicLayoutSpacing : public Component {
 public:
  static void Describe(Members<DynamicLayoutSpacing>& members);

  static constexpr float THRESHOLD_WIDTH = 700;

  bool isGridLayout = false;
  Ref<LayoutGroup> layoutGroup;
  float minSpacingPercentage = -0.009f;
  float maxSpacingPercentage = 0.04f;

  void Check();

 private:
  void OnEnabled() override;
  Task<> CheckWhenLaidOut();
};
