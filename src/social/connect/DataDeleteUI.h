#pragma once

#include "engine/world/Component.h"

class CustomToggle;
class Image;
class PlaneTweener;
class Sprite;

// Takes the player's consent twice and asks once more; then it wipes all that the game keeps on the device.
class DataDeleteUI : public Component {
 public:
  static void Describe(Members<DataDeleteUI>& members);
  // Signs out of everything. Nothing is stored from here on, so the next start is a first start.
  static void DeleteAccount();

  Ref<PlaneTweener> tweener, confirmPopup;
  Ref<Image> iAgreeBtn;
  Ref<GameObject> quitGamePopup;
  Ref<CustomToggle> cToggle1, cToggle2;
  Ref<Sprite> disabledBtnImg, enabledBtnImg;

  void Show();
  void UpdateSprites();
  void OnIAgreeClick();
  void OnDeclineClick();
  void CloseDeleteDataPrompt();
  void OnAppleDeleteAccount();
  void QuitGame();

 private:
  void OnEnabled() override;
  bool HasConsent() const;
};
