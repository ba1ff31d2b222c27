/*
 * Stacks its items from the top, shrinks them together when they need more height than there is,
 * and opens further lanes when that isn't enough.
 */
#include "map/hud/EventColumn.h"

COMPONENT(EventColumn, LayoutGroup) { FIELDS(laneWidth, spacing, minScale); }

float EventColumn::PreferredHeight() {
  float height = 0;
  for (const GameObject* item : Items()) height += item->Height() + spacing;
  return height;
}

// The first lane lies at the side that childAlignment names.
void EventColumn::Arrange(Axis axis) {
  const float room = gameObject->Height();
  // A room of 800 for 1000 gives 0.8; for 2000 it would be 0.4, so minScale holds it at 0.7 and
  // lanes take the rest. The inner max avoids dividing by 0 when empty.
  const float scale = std::clamp(room / std::max(PreferredHeight(), 1.0f), minScale, 1.0f);
  const bool fromRight = AlignmentAlong(Axis::Horizontal) == 1;
  float lane = 0, top = 0;
  for (GameObject* item : Items()) {
    const Vector2 size = item->Size() * scale;
    // The test of top keeps an item taller than the room from leaving an empty lane behind.
    if (top > 0 && top + size.y > room) {
      lane++;
      top = 0;
    }
    if (item->LocalScale().x != scale) item->SetLocalScale(scale);
    const Vector2 shrunk = item->Size() - size;  // around its pivot
    if (axis == Axis::Horizontal) {
      const float fromSide = (lane + 0.5f) * laneWidth * scale;
      const float middle = fromRight ? gameObject->Width() - fromSide : fromSide;
      Put(*item, axis, middle - size.x / 2 - shrunk.x * item->Pivot().x);
    } else {
      Put(*item, axis, top - shrunk.y * (1 - item->Pivot().y));
    }
    top += size.y + spacing * scale;
  }
}
