#pragma once

#include "engine/world/Component.h"

// Whoever taps twice quickly while a level's end is celebrated gets to the result sooner.
class TouchDetector : public Component {
 public:
  static void Describe(Members<TouchDetector>& members);

  static inline Static<Ref<TouchDetector>> instance;

  Vector2 touchPoint;
  int touchCount = 0;  // 1 after a first tap
  float timeCounter = 0;
  float deltaPos = 0;
  float timeOffset = 0.2f;         // seconds between the taps at most
  float distanceOffset = 18;       // pixels
  float TouchResetOffset = 0.25f;  // then the first tap is forgotten

  void SkipAnimation();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  void Tapped(float now);
};
