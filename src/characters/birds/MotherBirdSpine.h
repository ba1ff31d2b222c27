#pragma once

#include "characters/IGameplayAnim.h"
#include "engine/world/Component.h"

class SkeletonView;

// Waits on her nest while the player leads the bird of the level to her.
class MotherBirdSpine : public Component, public IGameplayAnim {
 public:
  static void Describe(Members<MotherBirdSpine>& members);

  Ref<SkeletonView> motherBird;
  Ref<GameObject> nestImage;
  Ref<GameObject> flyPosRef;  // above the nest
  bool isGameEnded = false;   // she has risen

  // Leaves the nest to the hatchling.
  void MoveUp();
  // Off with the player's character, and the bird with her.
  void FollowDuvessaOut();
  Ref<GameObject> GetNest() const { return nestImage; }
  Ref<GameObject> GetFlyPosRef() const { return flyPosRef; }
  void Reset();
  void PlayAnim(const std::string& name, bool loop, float timeScale = 1);

  void Normal() override;
  void Lose() override;
  void Aim() override;
  void Special(SpecialState specialState) override;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnCompleted(const std::string& animation);

  bool inited = false;
  Vector3 nestStartPosition, nestStartScale, startPosition, startScale;
};
