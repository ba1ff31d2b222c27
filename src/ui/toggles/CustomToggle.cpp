#include "ui/toggles/CustomToggle.h"

#include "engine/ui/Toggle.h"

COMPONENT(CustomToggle, Component) {
  members("toggleDelegate", &CustomToggle::toggleDelegate);
  members("myToggle", &CustomToggle::myToggle);
  members("toggleState", &CustomToggle::toggleState);
  members("OnGroup", &CustomToggle::OnGroup);
  members("OffGroup", &CustomToggle::OffGroup);
  members.Operation("SetToggle", static_cast<void (CustomToggle::*)(bool)>(&CustomToggle::SetToggle));
  members.Operation("Toggle", &CustomToggle::Toggle);
}

void CustomToggle::SetToggle(bool enable, bool invokeDelegate) {
  if (!myToggle) myToggle = gameObject->Get<::Toggle>();
  toggleState = enable;
  if (OnGroup) OnGroup->SetActive(enable);
  if (OffGroup) OffGroup->SetActive(!enable);
  myToggle->SetIsOn(enable);
  if (invokeDelegate) toggleDelegate.Raise(toggleState);
}
