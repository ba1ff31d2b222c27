/*
 * Hiding the toggle doesn't end OnEnabled: the stored choice is still applied. That passes through
 * SetToggle, which writes the same value back.
 */
#include "core/IosRecorderWidgets.h"

#include "core/QivIosRecorder.h"
#include "core/QivSetting.h"

COMPONENT(IosRecordingToggle, QivToggle) {}

void IosRecordingToggle::OnEnabled() {
  QivToggle::OnEnabled();
  gameObject->SetActive(QivIosRecorder::Instance()->CanRecord());
  SetToggle(QivSetting::Instance()->userSetting->recordingOn);
}

void IosRecordingToggle::SetToggle(bool value) {
  QivToggle::SetToggle(value);
  QivSetting::Instance()->userSetting->recordingOn = value;
}
