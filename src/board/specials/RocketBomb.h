#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

class Bubble;
class QivAudioSource;

// Flies in a bend and follows its target.
class Rocket : public Component {
 public:
  static void Describe(Members<Rocket>& members);

  Vector3 manipulate;  // how the bend comes in
  Curve easeCurve;
  Ref<QivAudioSource> audioSource;

  void StartEffect(Ref<Bubble> target, Action<Ref<Bubble>> onArrival, bool lastRocket);
  void Show(Ref<GameObject> projectile, Ref<GameObject> destination, float time, Action<> onComplete);
};

// On the look of a rocket bubble, with the rockets that it sends, one to each target.
class RocketBomb : public Component {
 public:
  static void Describe(Members<RocketBomb>& members);

  List<Ref<Rocket>> rocket;
  bool started = false;

  // The calls are those of MeteorBomb.
  void StartEffect(List<Ref<Bubble>> targets, Action<Ref<Bubble>> onComplete, Action<> onStart,
                   Action<> OnCompletelyDone);
};
