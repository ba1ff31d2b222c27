/*
 * Puts the bottom layer at order -5 and the top one at the given order, skipping a layer that is
 * not set.
 */
#include "board/specials/HorizontalScroller.h"

COMPONENT(HorizontalScroller, Component) { FIELDS(top, bottom); }

void HorizontalScroller::UpdateOrder(int order) {
  if (bottom) bottom->order = -5;
  if (top) top->order = order;
}
