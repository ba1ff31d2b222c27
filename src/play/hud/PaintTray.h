#pragma once

#include "engine/ui/Pointer.h"

// Lies over the board while a fruit is to be picked for the splash boost.
class PaintTray : public Component, public ClickHandler {
 public:
  static void Describe(Members<PaintTray>& members);

  void OnPointerClick(PointerEvent& event) override;
};
