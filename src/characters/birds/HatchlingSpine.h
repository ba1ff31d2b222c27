#pragma once

#include "characters/IGameplayAnim.h"
#include "engine/world/Component.h"

class AstarAgent;
class SkeletonView;
class Slider;

// How far the bird of a lead-the-bird level has come.
class LeadTheBirdProgressUI : public Component {
 public:
  static void Describe(Members<LeadTheBirdProgressUI>& members);

  Ref<Slider> progressBar;
  int initialRows = 0;  // 0 until the level's first report

  void UpdateProgressBar(int rowsLeft);
};

// The egg of a lead-the-bird level. It cracks as the bird climbs, and whoever hatches fetches the bird home.
class HatchlingSpine : public Component, public IGameplayAnim {
 public:
  static void Describe(Members<HatchlingSpine>& members);

  Ref<SkeletonView> hatchling;
  Ref<LeadTheBirdProgressUI> progressUI;
  int crackCount = 0;
  bool isIdleAnimStarted = false;  // it has hatched
  bool isGameEnded = false;
  int currentBirdPosY = 0;  // the last row that was reported, 0 before the first

  void PlayFullEggAnim();
  // The row that the bird is bound for, counted from the ceiling.
  void OnBubbleHit(int rows);
  void PlayEggCrackAnim();
  void MoveToBabyBird(Ref<AstarAgent> agent);
  void UpdateTransParency(float alpha);
  void Reset();
  std::string GetCurrentAnimation() const;
  void PlayAnim(const std::string& name, bool loop, float timeScale = 1);
  void PlayFlyAnim();

  void Normal() override;
  void Special(SpecialState specialState) override;

 private:
  void OnCreated() override;
  void OnCompleted(const std::string& animation);
  void FlyHome(const Ref<AstarAgent>& agent);
  void Settle();

  bool inited = false;
  Ref<GameObject> startParent;
  Vector3 startPosition, startScale;
};
