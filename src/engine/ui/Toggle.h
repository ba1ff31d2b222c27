#pragma once

#include "engine/ui/Button.h"

// A switch that each tap turns over.
class Toggle : public Selectable, public ClickHandler {
 public:
  static void Describe(Members<Toggle>& members);

  Ref<Graphic> graphic;              // seen only while it is on
  WidgetEvent<bool> onValueChanged;  // raised by every real change, whoever makes it

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);
  void SetIsOnSilently(bool on);

  void OnPointerClick(PointerEvent& event) override;

 private:
  void OnEnabled() override;

  bool isOn = false;
};
