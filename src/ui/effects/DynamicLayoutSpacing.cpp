/*
 * Derives the spacing from the layout's width after each enabling, waiting for the end of the
 * frame so that the width is read late.
 */
#include "ui/effects/DynamicLayoutSpacing.h"

#include "engine/ui/Layout.h"

COMPONENT(DynamicLayoutSpacing, Component) {
  FIELDS(isGridLayout, layoutGroup, minSpacingPercentage, maxSpacingPercentage);
}

void DynamicLayoutSpacing::OnEnabled() { StartTask(CheckWhenLaidOut()); }

Task<> DynamicLayoutSpacing::CheckWhenLaidOut() {
  co_await EndOfFrame();
  Check();
}

void DynamicLayoutSpacing::Check() {
  const float width = layoutGroup->gameObject->Width();
  // With the default factors, a width of 600 gives -5.4, an overlap, and one of 1000 gives 40.
  const float spacing = width * (width < THRESHOLD_WIDTH ? minSpacingPercentage : maxSpacingPercentage);
  if (isGridLayout) {
    RefCast<GridLayout>(layoutGroup)->spacing = {spacing, 0};
  } else {
    RefCast<LineLayout>(layoutGroup)->spacing = spacing;
  }
}
