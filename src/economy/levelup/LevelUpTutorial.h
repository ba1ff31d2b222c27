#pragma once

#include "engine/world/Component.h"

class Animator;
class Image;
class PlaneTweener;
class QivButtonInteractable;
class Sprite;

// Shows a player who needs it for the first time what help there is, and gives it for free.
class LevelUpTutorial : public Component {
 public:
  static void Describe(Members<LevelUpTutorial>& members);

  Ref<PlaneTweener> tweener;
  Ref<GameObject> LevelUpBtnTutorial;        // points to the button in the level
  Ref<GameObject> PressFreeLevelUpTutorial;  // then to the one in the offer
  Ref<GameObject> LevelUpPopUp;              // the offer
  Ref<Animator> animator;
  Ref<Image> icon;
  Ref<QivButtonInteractable> buyButton;

  // The action runs when the player has got the help.
  void GetLevelUpData(const Action<>& onExit, const Ref<Sprite>& sprite);
  void OnTutorialClick();
  void OnFreeClick();
  void Close();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  Action<> OnExit;
};
