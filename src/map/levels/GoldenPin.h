#pragma once

#include "engine/world/Component.h"

// The pin that flies to the button of a level that was cleared at the first attempt.
class GoldenPin : public Component {
 public:
  static void Describe(Members<GoldenPin>& members);

  static constexpr float FLIGHT_TIME = 2;

  Ref<GameObject> pin;
  Ref<GameObject> particleSystem;

  void FlyTo(GameObject* button, const Action<>& onLanded);

 private:
  void Shrink();
};
