#pragma once

#include "engine/ui/Pointer.h"
#include "engine/world/WidgetEvent.h"

// Gives what happens to its object on to operations and handlers, also beside another widget.
class EventTrigger : public Component, public PressHandler, public ClickHandler, public HoverHandler {
 public:
  static void Describe(Members<EventTrigger>& members);

  WidgetEvent<> onPointerDown, onPointerUp, onPointerClick, onPointerEnter, onPointerExit;

  void OnPointerDown(PointerEvent&) override { onPointerDown.Raise(); }
  void OnPointerUp(PointerEvent&) override { onPointerUp.Raise(); }
  void OnPointerClick(PointerEvent&) override { onPointerClick.Raise(); }
  void OnPointerEnter(PointerEvent&) override { onPointerEnter.Raise(); }
  void OnPointerExit(PointerEvent&) override { onPointerExit.Raise(); }
};
