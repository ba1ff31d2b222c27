#pragma once

#include "engine/world/Component.h"

class DuplicateButton;
class QivButtonInteractable;

// Darkens the screen but for one button of the game, which is shown again on top: a tap there taps the real one.
class TutorialOverlay : public Component {
 public:
  static void Describe(Members<TutorialOverlay>& members);

  static inline Static<Ref<TutorialOverlay>> Instance;
  static constexpr float AUTO_CLICK_FIRE_DURATION = 10;

  Ref<DuplicateButton> duplicateBtn, duplicateBtnLarge;
  Ref<GameObject> tutorialPanel, tutorialPanelLarge;
  Ref<GameObject> fullscreenBtn, fullscreenBtnLarge;
  Ref<GameObject> lastActiveOverlay;

  // Play stands still until Hide. With `autoFire` the button is tapped for a player who doesn't.
  void Show(Vector3 position, Ref<QivButtonInteractable> button, bool large, bool fullScreenButton, bool autoFire);
  void ShowContinue(bool large);
  void Hide();

 private:
  void OnStarted() override;
  void OnLateFrame() override;
  void HidePanel();
  void HideLargePanel();
  void HideSoon(const Ref<GameObject>& panel);
  void ForgetAutoClick();

  Ref<GameObject> target;  // the button
  Vector3 fromTarget;
  bool takesAnyTap = false;
  int autoClick = 0, leaving = 0;
};
