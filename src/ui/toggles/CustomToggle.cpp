/*
 * Brings a switch to a state: one group of objects appears, the other goes, the Toggle widget
 * follows, and toggleDelegate is raised last if asked for, when everything already shows the new
 * state.
 */
#include "ui/toggles/CustomToggle.h"

#include "engine/ui/Toggle.h"

COMPONENT(CustomToggle, Component) {
  FIELDS(toggleDelegate, myToggle, toggleState, OnGroup, OffGroup);
  members.Operation("SetToggle", static_cast<void (CustomToggle::*)(bool)>(&CustomToggle::SetToggle));
  OPERATIONS(Toggle);
}

void CustomToggle::SetToggle(bool enable, bool invokeDelegate) {
  if (!myToggle) myToggle = gameObject->Get<::Toggle>();
  toggleState = enable;
  if (OnGroup) OnGroup->SetActive(enable);
  if (OffGroup) OffGroup->SetActive(!enable);
  myToggle->SetIsOn(enable);
  if (invokeDelegate) toggleDelegate.Raise(toggleState);
}
