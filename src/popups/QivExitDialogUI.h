#pragma once

#include "popups/QivDialog.h"

class Material;
class SkeletonView;

// Asks whether to leave, and shows what that costs: a life, or the gold pin that a level gives at the first go.
class QivExitDialogUI : public AnsweringDialog {
 public:
  static void Describe(Members<QivExitDialogUI>& members);

  Ref<QivText> descriptionTxt, titleTxt;
  Ref<QivDialogButton> button2, button1;
  Ref<GameObject> heartObject, loveTaleFlower, wagerAttempt, goldPinObject, heartIcon, goldPinIcon;
  Ref<GameObject> levelContent, quitContent, divider;
  Ref<Material> disableMaterial;  // greys what is not at stake
  Ref<SkeletonView> skeletonGraphic;

  void Initialize(const QivDialog::ExitQuestion& question);
  void CloseExitDialog(const Scene& next);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnAnswered(const std::string& label) override;
  void ShowCharacter();
  void ShowWhatIsAtStake();
  void StartCountdown(const std::string& text, float duration, const std::string& answer);
  static void ShowHearts(bool show);

  int tweenId = 0;
};
