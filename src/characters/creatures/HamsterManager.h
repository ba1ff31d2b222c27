#pragma once

#include "economy/BoostType.h"
#include "engine/base/Easing.h"
#include "engine/world/Component.h"

class Bubble;
class SkeletonView;

// The hamster that carries boosts into the launcher, and throws in those of a crown rush. It waits behind the scenery.
class HamsterManager : public Component {
 public:
  static void Describe(Members<HamsterManager>& members);

  Ref<SkeletonView> hamsterGameObject;
  Ref<GameObject> bone;  // what it holds hangs here
  Ref<GameObject> BoostTransform, CrownRushTransfrom;
  List<Ref<GameObject>> Powerups;
  Curve flyCurve;
  Vector2 manipulateVec;

  void Show(BoostType boost, const Ref<Bubble>& loadedBubble, float timeScale);
  void SlideInForCrownRush(int crLevel, float timeScale);
  void Rest();

  // Nothing in the game reads these yet.
  BoostType boster = BoostType::None;
  float animSpeed = 1;

 private:
  void OnEnabled() override;
  void OnStarted() override;

  void Perform(const char* animation, const char* sortingLayer, int order, float timeScale);
  void OnEvent(const std::string& event);
  void OnCompleted(const std::string& animation);
  void DropBoost();
  void ThrowPowerups();
  void ThrowPowerup(const Ref<GameObject>& powerup, Vector2 destination) const;
  Vector2 GetPowerupEndPosition() const;
};
