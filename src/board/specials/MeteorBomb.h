#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

class Bubble;
class QivAudioSource;

// Falls from the upper left onto its target.
class Meteor : public Component {
 public:
  static void Describe(Members<Meteor>& members);

  Curve easeCurve;
  Ref<QivAudioSource> audioSource;

  // They fall one after another. A target that is gone by then is reported as missing.
  void StartEffect(int index, Ref<Bubble> target, Action<Ref<Bubble>> onArrival);
  Task<> DelayedEffect(int index, Ref<Bubble> target, Action<Ref<Bubble>> onArrival);
  void Show(Ref<GameObject> projectile, Ref<GameObject> destination, float time, Action<> onComplete);
};

// On the look of a meteor bubble: sends a meteor to each target.
class MeteorBomb : public Component {
 public:
  static void Describe(Members<MeteorBomb>& members);

  Ref<GameObject> meteor;
  bool started = false;

  // `onComplete` gets each target that was reached, `onStart` follows the launch, and `OnCompletelyDone` the arrival at
  // the last target, or the launch when there is none.
  void StartEffect(List<Ref<Bubble>> targets, Action<Ref<Bubble>> onComplete, Action<> onStart,
                   Action<> OnCompletelyDone);
};
