/*
 * Mirrors a toggle's value in pictures: while enabled it listens to the toggle, and each change
 * swaps one image's sprite or switches two objects.
 */
#include "ui/toggles/QivToggle.h"

#include "core/QivLog.h"
#include "engine/ui/Toggle.h"

COMPONENT(QivToggle, Component) {
  FIELDS(on, off, valueImage, myToggle, onObj, offObj);
  OPERATIONS(SetToggle, Toggle);
}

void QivToggle::OnEnabled() {
  if (!myToggle) myToggle = gameObject->Get<::Toggle>();
  if (myToggle) {
    myToggle->onValueChanged.Add(this, &QivToggle::SetToggle);
  } else {
    QivLog::Error(gameObject->Name() + " - please attach toggle");
  }
}

void QivToggle::OnDisabled() {
  if (myToggle) myToggle->onValueChanged.Remove(this, &QivToggle::SetToggle);
}

void QivToggle::SetToggle(bool value) {
  myToggle->SetIsOn(value);
  if (valueImage) {
    valueImage->overrideSprite = value ? on : off;
    // An image, when there is one, takes precedence: onObj and offObj then stay as they are.
    return;
  }
  if (onObj) onObj->SetActive(value);
  if (offObj) offObj->SetActive(!value);
}

void QivToggle::Toggle() { SetToggle(!myToggle->IsOn()); }
