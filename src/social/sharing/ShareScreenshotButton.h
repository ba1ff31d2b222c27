#pragma once

#include "ui/buttons/QivButtonBase.h"

class Image;
class Sprite;

// Shares the game, with the sign of the device's system on it.
class ShareScreenshotButton : public QivButtonInteractable {
 public:
  static void Describe(Members<ShareScreenshotButton>& members);

  Ref<Image> imgToChange;
  Ref<Sprite> ios, android;
  Vector2 positioniOS, positionAndroid;
  bool shareTextOnly = false, sharePhotoOnlyIfPermission = false, fbShare = false;

  void SetImage();
  void OnClick() override;

 protected:
  void OnCreated() override;
};
