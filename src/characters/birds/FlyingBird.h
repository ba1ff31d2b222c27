#pragma once

#include "characters/themes/Themes.h"
#include "engine/world/Component.h"

class AnimalItem;
class PathFollower;
class SkeletonView;

// In some levels a bird visits the meadow. A shot that hits it brings gems, once in each level.
class FlyingBird : public Component {
 public:
  static void Describe(Members<FlyingBird>& members);

  static constexpr float HIT_RADIUS = 0.3f;
  static inline Static<Ref<FlyingBird>> Instance;

  bool isTest = false;  // with short rests
  bool isPause = false;
  bool isAlive = false;
  List<Ref<AnimalItem>> myAnimals;
  Ref<GameObject> birdHitPFX;
  Ref<PathFollower> birdMover;
  Ref<AnimalItem> bird;

  bool IsHitByBubble(Vector3 position) const;
  void ShowBirdBrust();
  void OnGamePause(bool pause);
  // The bird rests where its way passes these.
  void ScreenPoint() { Rest(); }
  void OffScreenPoint() { Rest(); }
  void PauseAnim(float delay);
  void ResumeAnim();

 private:
  void OnCreated() override;
  void OnEnabled() override { InitializeBird(); }
  void OnDisabled() override;

  void InitializeBird();
  void ShowBirdHitPFX();
  void Rest();
  void Play(const std::string& animation);
  Task<> DelayCall(float delay, Action<> action);

  Ref<SkeletonView> skeleton;
};
