/*
 * Declares the freed creature, its states and the calls a level makes on it. InitializeForLevel
 * gives it a face; after that both the outside calls and its own private steps change its
 * behaviour through ChangeState.
 */
#pragma once

#include "characters/IGameplayAnim.h"
#include "characters/creatures/FaceDirection.h"
#include "engine/base/Easing.h"
#include "engine/world/Component.h"

class AudioClip;
class BabyBirdItem;
class FrootyItem;
class QivAudioSource;
class RescuablePet;
class SkeletonView;

// The order carries meaning: Lose and Win compare with Flying, Normal with Landed, and Thank
// compares two states. A new value must go where these comparisons still hold.
enum class RescuedBirdState { None, InCage, Release, Flying, Landed, Attack, Idle, Walk, Happy, Continue, GameEnd };
enum class BabyBirdType { Landing_Bird, Fly_Away_Bird, Attacking_Bird };

// A creature that was freed from its bubble. Most fly to the basket, thank and stay around it; some fly away; on dragon
// levels they attack the enemy.
class BabyBirdController : public Component, public IGameplayAnim {
 public:
  static void Describe(Members<BabyBirdController>& members);

  // Bounds for the goals of walks, in local coordinates of the bird's parent.
  struct Area {
    static void Describe(Members<Area>& members);
    float xMin = 0, xMax = 0, yMin = 0, yMax = 0;
  };

  Ref<GameObject> hitText;
  RescuedBirdState currentState = RescuedBirdState::InCage;
  FaceDirection flipStyle = FaceDirection::NONE;
  BabyBirdType babybirdType = BabyBirdType::Landing_Bird;
  Ref<GameObject> speechBubblePrefab;
  List<Ref<GameObject>> flyAwayBirdScreenOutPoint;
  Ref<QivAudioSource> audioSource;
  Area walkArea, walkAreaExtended;  // around the basket; the second one on tall screens
  float minimumWalkDistance = 0;
  Vector3 attackingBirdPositionShift{-0.116f, -0.33f, 0};
  Curve flyCurve;         // of an attacker's first flight
  Vector3 manipulateVec;  // and how far that bends
  int birdIndex = 0;

  void InitializeForLevel(BabyBirdItem& face, int birdIndex);
  void InitializeForLevel(FrootyItem& face, int birdIndex);
  void InitializeForLevel(RescuablePet& face, int birdIndex);
  void ChangeState(RescuedBirdState newState);

  // With final set, OnFrame stops the wandering, and the end of the landing animations leads to
  // GameEnd instead of a rest.
  void BirdLanded(bool final) override { isFinalBirdLanded = final; }
  void Normal() override;
  void Continue() override { Normal(); }
  void Lose() override;
  void Win() override;
  // One state serves both ends; EndGame asks levelCleared which animation to queue.
  void GameOver() override { Win(); }
  void Special(SpecialState specialState) override;

 private:
  void OnStarted() override;
  void OnDisabled() override;
  void OnFrame() override;

  void TakeFace(Component& face, FaceDirection direction, BabyBirdType type, const char* idleAction);
  void PlayAnim(const std::string& animation, bool loop, float timeScale = 1);
  void AddAnim(const std::string& animation, bool loop, float timeScale, float delay);  // after the present one
  void ChangeSortingLayer();
  void PlaySound(const Ref<AudioClip>& clip, float volume, bool loop = false);
  // Runs as a task of this component, so disabling the bird drops it.
  void DelayCall(float delay, Action<> action) { StartTask(_DelayCall(delay, std::move(action))); }
  static Task<> _DelayCall(float delay, Action<> action);

  void Release();
  void Fly();
  void Attack();
  float FlyMe(Vector3 target, float duration, Vector3 offset, Easing easing, const Curve* curve, Action<> onComplete);
  float FlyDuration() const;
  Vector3 GetTarget() const;
  void Land();
  Task<> OnAttackingBirdLanded();
  Task<> Rotate(float duration, float angle);

  RescuedBirdState PickRest() const;
  void BeginIdle();
  void BeginWalk();
  void EndGame();
  void FlipForTarget(float targetX);
  void OnCompleted(const std::string& animation);
  void Thank();

  Ref<SkeletonView> skeleton;
  // The starting value ranks below Landed, which Thank takes as no wish at all.
  RescuedBirdState nextState = RescuedBirdState::Release;  // asked for before it had landed
  // Where Happy returns to when its animation ends.
  RescuedBirdState prevState = RescuedBirdState::InCage;
  Vector3 newLocation;
  // In seconds. The counter is cleared when a rest runs out, not when one begins.
  float idleDuration = 0, idleCounter = 0;
  bool isFinalBirdLanded = false;
  // The name OnCompleted must see before it takes the next step.
  std::string lastPlayedAnimation;
};
