/*
 * Keeps a switch and its graphic in step; taps and SetIsOn raise the event after the change, while
 * enabling applies the state silently.
 */
#include "engine/ui/Toggle.h"

COMPONENT(Toggle, Selectable) {
  FIELDS(isOn, graphic, onValueChanged);
  OPERATIONS(SetIsOn);
}

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  SetIsOnSilently(isOn);
}

void Toggle::SetIsOn(bool on) {
  // Lets a listener set the same state again without another event.
  if (isOn == on) return;
  SetIsOnSilently(on);
  onValueChanged.Raise(on);
}

void Toggle::SetIsOnSilently(bool on) {
  isOn = on;
  if (graphic) graphic->SetEnabled(on);
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (IsRunning() && IsInteractable()) SetIsOn(!isOn);
}
