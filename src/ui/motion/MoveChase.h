#pragma once

#include "engine/world/Component.h"

// Arrives at its destination in time, wherever that moves. Nothing in the game uses it yet.
class MoveChase : public Component {
 public:
  static void Describe(Members<MoveChase>& members);

  // In seconds of real time.
  void Chase(Ref<GameObject> destination, float totalTime, Action<> onComplete);

 private:
  Task<> GoAfter(Ref<GameObject> destination, float totalTime, Action<> onComplete);
};
