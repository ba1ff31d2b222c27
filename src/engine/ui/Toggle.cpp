#include "engine/ui/Toggle.h"

COMPONENT(Toggle, Selectable) {
  members("isOn", &Toggle::isOn);
  members("graphic", &Toggle::graphic);
  members("onValueChanged", &Toggle::onValueChanged);
  members.Operation("SetIsOn", &Toggle::SetIsOn);
}

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  SetIsOnSilently(isOn);
}

void Toggle::SetIsOn(bool on) {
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
