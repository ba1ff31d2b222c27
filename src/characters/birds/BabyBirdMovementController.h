#pragma once

#include <optional>

#include "engine/world/Component.h"

class SkeletonView;

enum class RescueBirdStates { None, Idle, Move, Happy, Sad };

// Lets a bird wander about a rectangle. It sits on the bird's figure and moves what that hangs on. No bird has it yet.
class BabyBirdMovementController : public Component {
 public:
  static void Describe(Members<BabyBirdMovementController>& members);

  RescueBirdStates currentState = RescueBirdStates::None;
  float minX = 0, maxX = 0, minY = 0, maxY = 0;
  float speed = 0.5f;

  void Initialize();
  void StopMovement();
  void ChangeState(RescueBirdStates newState);

 private:
  void OnStarted() override;
  void OnFrame() override;
  void RestThenGoOn();
  void OnMove();

  Ref<SkeletonView> skeleton;
  float idleDuration = 0, tempCounter = 0;
  std::optional<int> ltDescr;  // the present move
};

// The theme of the level's freed bird. Nothing in the game uses it yet.
class BabyBirdThemeAnimator : public Component {
 public:
  static void Describe(Members<BabyBirdThemeAnimator>& members);
  static std::string GetThemeSuffix();
};

class AutoAudio : public Component {
 public:
  static void Describe(Members<AutoAudio>& members);
};
