/*
 * Ties two widgets to the recorder and the share button. The toggle takes its state from the
 * user's settings when it is enabled and writes each change back there; the share button returns
 * to its plain look whenever it appears.
 */
#include "social/sharing/IosRecorderWidgets.h"

#include "core/device/QivIosRecorder.h"
#include "core/storage/QivSetting.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"

COMPONENT(IosRecordingToggle, QivToggle) {}

void IosRecordingToggle::OnEnabled() {
  QivToggle::OnEnabled();
  gameObject->SetActive(QivIosRecorder::Instance()->CanRecord());
  // SetToggle also stores the value, so here the setting is just written back unchanged.
  SetToggle(QivSetting::Instance()->userSetting->recordingOn);
}

void IosRecordingToggle::SetToggle(bool value) {
  QivToggle::SetToggle(value);
  QivSetting::Instance()->userSetting->recordingOn = value;
}

COMPONENT(IosRecorderShareButton, ShareScreenshotButton) { FIELDS(videoShareSprite, giftIcon); }

void IosRecorderShareButton::OnEnabled() {
  ShareScreenshotButton::OnEnabled();
  Check();
}

void IosRecorderShareButton::Check() {
  if (const auto image = gameObject->Get<Image>()) image->overrideSprite = nullptr;
  SetImage();
  if (giftIcon) giftIcon->gameObject->SetActive(false);
}

void IosRecorderShareButton::OnDestroyed() { Tween::Cancel(gameObject); }
