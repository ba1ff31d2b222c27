#pragma once

#include "core/QivSingleton.h"

class Button;

// What the buildings of all worlds share: the effects with which they rise, and whether there is one to build.
class BuildManagerHelper : public QivSingletonScene<BuildManagerHelper> {
 public:
  static void Describe(Members<BuildManagerHelper>& members);

  bool CanShowBuildButton() const { return canShowBuildButton; }
  void SetBuildButtonStatus(bool canShow) { canShowBuildButton = canShow; }
  void OnBuildPress();
  void ShowConfettiPFX();

  // A hammer flies to the hidden part, which then grows to its size.
  void ThrowAt(const Ref<GameObject>& part);
  void FlyStar(Vector3 from, const Ref<GameObject>& destination);

 private:
  void OnStarted() override;

  Ref<Button> buildButton;
  Ref<GameObject> ConfettiPFX;
  Ref<GameObject> throwObject, burstEffect, particleAttractorLiner;  // templates
  bool canShowBuildButton = false;
};
