#pragma once

#include "core/QivSingleton.h"

class ArrowController;
class BubbleBoard;
class GameplayController;
class IBubbleBoard;
class SpriteRenderer;

enum class PredictionType { Single_Frame = 0, Per_Frame = 1 };

// Shows where the next shot will land, by a simulated flight along the aim.
class AimPredictor : public QivSingletonScene<AimPredictor> {
 public:
  static void Describe(Members<AimPredictor>& members);

  static constexpr float DELTA = 0.1f;
  static constexpr float ERROR = 0.05f;

  enum Hit { Nothing = 0, ABubble = 1, LeftMargin = 2, RightMargin = 3 };

  PredictionType predictionType = PredictionType::Single_Frame;
  Ref<GameObject> aimTargetHelper;                       // moves to the cell; the markers hang below it
  Ref<GameObject> predictionObj, CircularPredictionObj;  // of a bomb
  Ref<GameObject> normalAimHelper;                       // of the aim booster
  bool simulate = false;                                 // lets the flight advance step by step

  // Called with each change of the aim.
  void UpdatePrediction();
  void DisableAssist();
  int CollideWith(Vector3 pos) const;
  static float GetYHit(float x, Vector3 pos, Vector3 dir);

 private:
  void OnFrame() override;

  Ref<GameplayController> GameplayCtrl() const;
  Ref<IBubbleBoard> BubbleBoard() const;
  Ref<ArrowController> Arrow() const;
  bool CanSimulate() const;
  void SingleFrameSimulation();
  void PerFrameSimulation();
  bool MeetBubble(int hit);
  void Bounce(int hit);
  bool HasLoadedBomb() const;

  bool bubbleHit = false;
  Vector3 startPos, direction;
};

// A piece of a marker, which shows only between the side walls.
class PredictorObj : public Component {
 public:
  static void Describe(Members<PredictorObj>& members);

  Ref<SpriteRenderer> spriteRenderer;

 private:
  void OnFrame() override;
};
