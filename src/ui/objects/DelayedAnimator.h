#pragma once

#include "engine/world/Component.h"

class Animator;
class ClipPlayer;

// Its animators begin a while after it is enabled.
class DelayedAnimator : public Component {
 public:
  static void Describe(Members<DelayedAnimator>& members);

  List<Ref<Animator>> animators;
  float delay = 1;

  void Activate();
  void Deactivate();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// What an animation can do to its own object at its end.
class DisableAnimator : public Component {
 public:
  static void Describe(Members<DisableAnimator>& members);

  void disableAnimator();
  void Suicide();
  void SuicideRandom();

 private:
  void OnStarted() override;

  Ref<Animator> animator;
  Ref<ClipPlayer> animationA;
};
