#pragma once

#include "engine/world/WidgetEvent.h"

// Hand what happens to their object on to what the scene binds.

class OnEnableEvent : public Component {
 public:
  static void Describe(Members<OnEnableEvent>& members);
  WidgetEvent<> onEvent;

 private:
  void OnEnabled() override { onEvent.Raise(); }
};

class OnDisableEvent : public Component {
 public:
  static void Describe(Members<OnDisableEvent>& members);
  WidgetEvent<> onEvent;

 private:
  void OnDisabled() override { onEvent.Raise(); }
};

using OnAnimationEvent = WidgetEvent<int>;

// For the events of the clips that its object plays.
class AnimationEventListener : public Component {
 public:
  static void Describe(Members<AnimationEventListener>& members);
  OnAnimationEvent onAnimationEvent;

  void AnimationEvent(int id) { onAnimationEvent.Raise(id); }
};
