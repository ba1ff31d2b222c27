#pragma once

#include "social/sharing/ShareScreenshotButton.h"
#include "ui/toggles/QivToggle.h"

// Whether the screen is recorded. It hides where that can't be done, and still keeps the player's choice.
class IosRecordingToggle : public QivToggle {
 public:
  static void Describe(Members<IosRecordingToggle>& members);

  void SetToggle(bool value) override;

 protected:
  void OnEnabled() override;
};

// Shares a recording where there is one, else a picture as its base does. Here that is always the picture.
class IosRecorderShareButton : public ShareScreenshotButton {
 public:
  static void Describe(Members<IosRecorderShareButton>& members);

  Ref<Sprite> videoShareSprite;
  Ref<Image> giftIcon;  // what a shared recording brings

  void Check();

 protected:
  void OnEnabled() override;
  void OnDestroyed() override;
};
