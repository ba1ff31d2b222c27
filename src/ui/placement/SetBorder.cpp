/*
 * Insets a stretched rectangle by a border, with requests gathered in a flag so that several of
 * them cost one update in OnFrame.
 */
#include "ui/placement/SetBorder.h"

#include "engine/world/GameObject.h"

COMPONENT(SetBorder, Component) { FIELDS(border, setHeaderOnly); }

void SetBorder::SetNewBorder(float width) {
  border = width;
  QueueRefresh();
}

void SetBorder::OnFrame() {
  if (!std::exchange(triggerRefresh, false)) return;
  gameObject->SetOffsetMax({setHeaderOnly ? 0 : -border, -border});
  gameObject->SetOffsetMin(setHeaderOnly ? Vector2() : Vector2(border, border));
}
