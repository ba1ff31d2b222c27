#pragma once

#include "economy/BoostType.h"
#include "ui/buttons/QivButtonBase.h"

class Animator;
class QivText;

// Turns a tutorial to the card that says how to give up an aim.
class TutorialAnimController : public Component {
 public:
  static void Describe(Members<TutorialAnimController>& members);

  static constexpr const char* AnimPlayBool = "Play_Tutorial";
  static constexpr const char* AnimTutorialIndex = "Tutorial_Index";

  Ref<Animator> animCtrl;
  Ref<QivText> headerTxt, descriptionTxt;

  void ChangedTutorial();

 private:
  Task<> Change();
};

// A button inside a tutorial that uses a boost.
class TutorialBoostButton : public QivButtonInteractable {
 public:
  static void Describe(Members<TutorialBoostButton>& members);

  BoostType myBoost = BoostType::None;

  void OnClick() override;
};
