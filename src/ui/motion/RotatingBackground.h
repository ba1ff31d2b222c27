#pragma once

#include "core/QivUpdateManager.h"

// Stands at a random angle, each time it is shown at another one.
class RandomRotation : public Component {
 public:
  static void Describe(Members<RandomRotation>& members);
  bool resetEveryEnable = true;  // else it keeps its first angle

 private:
  void OnStarted() override { SetRotation(); }
  void OnEnabled() override;
  void SetRotation();
};

// Turns or swings without end, such as the rays behind a prize.
class RotatingBackground : public QivUpdater {
 public:
  static void Describe(Members<RotatingBackground>& members);

  float rotationSpeed = 10;  // degrees a second
  bool flip = false;         // turns back each time it has gone through its angle
  float maxAngleTilt = 360;
  bool timeScaleIndependent = true;
  bool rotateYAxis = false;  // else it turns in the plane of the screen

 private:
  void OnCreated() override;
  void QivUpdate() override;

  float initialAngle = 0;
  float angleTilt = 0;
  bool isIncreasing = true;
};
