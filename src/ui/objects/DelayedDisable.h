#pragma once

#include "engine/world/Component.h"

// Shows its objects and hides them a while later, also while the game is paused.
class DelayedDisable : public Component {
 public:
  static void Describe(Members<DelayedDisable>& members);

  float delay = 0;
  List<Ref<GameObject>> toDisable;

  void Schedule(const Ref<GameObject>& object);
  static void ScheduleContinue(const Ref<GameObject>& object);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Hides its object so many seconds of game time after it was last shown.
class SelfDisable : public Component {
 public:
  static void Describe(Members<SelfDisable>& members);

  float time = 0;

  void SelfDisableContinue();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  int key = 0;
};
