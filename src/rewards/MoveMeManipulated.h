#pragma once

#include "engine/world/Component.h"

class CanvasGroup;
class QivAudioSource;

// A simple flight to a fixed place, such as the life that leaves for a level. Its action runs exactly once: where it
// arrives, or when it is hidden before.
class MoveMeManipulated : public Component {
 public:
  static void Describe(Members<MoveMeManipulated>& members);

  Ref<GameObject> destination;
  float travelTime = 0;
  float delay = 0;  // before it fades in
  Ref<GameObject> toSpawn;
  Vector3 manipulate;  // how the curve swings out
  float showTime = 0.15f, closeTime = 0.3f;
  bool destroyOnReach = true;
  bool autoShow = false;

  void Show(Action<> onComplete = {});
  void Show(Vector3 destinationPos, Action<> onComplete = {});

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  void Fade(float from, float to, float seconds, Action<> then);
  void Arrive();
  void Tell() { std::exchange(OnReachDestination, {})(); }

  Ref<CanvasGroup> group;
  Ref<QivAudioSource> sound;
  Action<> OnReachDestination;
};
