#pragma once

#include "characters/themes/Themes.h"
#include "engine/world/Component.h"

class Animator;
class PathFollower;

// A creature that moves its legs while "Show" is set.
class AnimalAnimator : public Component {
 public:
  static void Describe(Members<AnimalAnimator>& members);

  Animals me = Animals::None;

  void StartAnim() { SetVal(true); }
  void StopAnim() { SetVal(false); }
  void SetVal(bool moving);

 private:
  void OnCreated() override;

  Ref<Animator> anim;
};

// Now and then a creature crosses the meadow, from left to right or back. Players can switch them off.
class AnimalWalk : public Component {
 public:
  static void Describe(Members<AnimalWalk>& members);

  bool isTest = false;  // with short pauses
  Ref<PathFollower> animalMover;
  List<Ref<AnimalAnimator>> myAnimals, unlockedAnims;
  bool isStraight = false;  // from left to right
  Ref<AnimalAnimator> animal;
  bool isGameOver = false;

  // With each level anew.
  void Begin();
  // Whoever is on the way still arrives.
  void GameOver() { isGameOver = true; }
  void LeftCorner();
  void RightCorner();
  void PauseAnim(float delay);
  void PauseAnimContinue();

 private:
  void OnCreated() override;
  void OnEnabled() override { Begin(); }
  void OnDisabled() override;
  void ChooseAnimal();
  void ShowAnimal();
};
