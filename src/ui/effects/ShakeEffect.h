#pragma once

#include "engine/base/Lists.h"
#include "engine/world/Component.h"

// A point around the middle, nowhere farther away than 1.
Vector3 RandomInSphere();

// Shakes objects of the world for a moment, such as the level's camera when a meteor strikes.
class ShakeEffect : public Component {
 public:
  static void Describe(Members<ShakeEffect>& members);

  float duration = 0;
  float magnitude = 0;
  List<Ref<GameObject>> shakeObj;

  // Does nothing while a shake is running.
  void Shake();
  Task<> Shake(List<Ref<GameObject>> objects, float seconds, float strength);

 private:
  bool shaking = false;
};

// Lets a panel tremble for as long as it is told to.
class ShakeEffectUI : public Component {
 public:
  static void Describe(Members<ShakeEffectUI>& members);

  bool shake = false;
  float factor = 0;

 private:
  void OnCreated() override;
  void OnFrame() override;

  Vector3 startPosition;
};
