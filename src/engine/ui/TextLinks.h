#pragma once

#include <string>

#include "engine/ui/Pointer.h"
#include "engine/world/Component.h"
#include "engine/world/WidgetEvent.h"

// Beside a rich text: tells which of its links was tapped.
class TextLinks : public Component, public ClickHandler {
 public:
  static void Describe(Members<TextLinks>& members);

  WidgetEvent<const std::string&> onLink;  // gets the address

  void OnPointerClick(PointerEvent& event) override;
};
