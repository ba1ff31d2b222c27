#pragma once

#include "core/QivUpdateManager.h"

class Button;
class Image;
class LoveTaleFailPopup;
class QivText;
class Sprite;

// On the popup of a failed run: five videos, with a pause after each, begin it anew.
class LoveTaleVideoHandler : public QivUpdater {
 public:
  static void Describe(Members<LoveTaleVideoHandler>& members);

  static constexpr int MAX_VIDEOS_TO_WATCH = 5;
  static constexpr const char* LOCATION = "LOVE_TALE_MAP";

  Ref<QivText> videoButtonText;
  Ref<Image> videoIcon;
  Ref<Sprite> flowerSprite, videoSprite;
  Ref<GameObject> info, BuyBtn;
  Ref<Button> rewardedButton;
  Ref<LoveTaleFailPopup> loveTaleFailPopup;

  void WatchVideo();

 protected:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void QivUpdate() override;

 private:
  void ShowButton(bool interactable, const std::string& text);
  void Finish();

  bool isClosing = false;
};
