#pragma once

#include "engine/world/Component.h"

// Extra shots fly into the launcher's counter, one after the other.
class BonusBubbleEffect : public Component {
 public:
  static void Describe(Members<BonusBubbleEffect>& members);

  float min_delay = 0.2f;  // seconds between two bubbles, and the least that each one flies
  Ref<GameObject> startPosition, endPosition;
  Ref<GameObject> bubblePrefab, particleEffect;
  Event<> onFinish;  // at each arrival

  void ShowEffect(bool randomColor, int count, float duration, Action<> callbackForEachCount, Action<> finalCallback);
  // Those that have yet to arrive don't.
  void Stop();

 private:
  Task<> Fly(bool randomColor, int count, float duration, Action<> onArrival, Action<> onEnd);
};
