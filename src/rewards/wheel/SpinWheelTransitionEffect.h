#pragma once

#include "engine/world/Component.h"

class Animator;

// A wheel that rolls over the screen, behind which one wheel can give way to another. Nothing in the game shows it yet.
class SpinWheelTransitionEffect : public Component {
 public:
  static void Describe(Members<SpinWheelTransitionEffect>& members);

  Ref<Animator> animator;

  void ShowEffect();
  void OnAnimationCompleted(int id);
};
