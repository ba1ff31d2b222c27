#pragma once

#include <optional>

#include "engine/world/Component.h"

// Turns as another object does.
class CopyRotation : public Component {
 public:
  static void Describe(Members<CopyRotation>& members);
  Ref<GameObject> ObjectToCopy;

 private:
  void OnFrame() override;
};

// Swings around the angle at which it began, in real time.
class RotatePendulum : public Component {
 public:
  static void Describe(Members<RotatePendulum>& members);

  enum class RotationAxis { Y, Z };

  std::optional<float> lifeTime;
  float rotationSpeed = 2;  // degrees a second
  float maxRotation = 10;   // to each side; 0 goes round and round
  RotationAxis rotationAxis = RotationAxis::Z;

 private:
  void OnEnabled() override;
  void OnStarted() override;
  void OnFrame() override;
  void Swing(float degrees);

  float angleTilt = 0;
  bool isIncreasing = true;
  float initialAngle = 0;
  double startTime = 0;
};
