#pragma once

#include "engine/world/Component.h"

// How the device is held, without the trembling of the hand. Nothing in the game calls ResetX, ResetY or ResetZ yet.
class TiltInput : public Component {
 public:
  static void Describe(Members<TiltInput>& members);

  float LowPassKernelWidthInSeconds = 1.0f / 30;
  float androidSpeedMultiplier = 2.2f;
  float ySpeedMultiplier = 1.3f;

  Vector3 getAcceleration() const { return lowPassValue; }
  Vector3 getNormAcceleration() const { return lowPassValue.Normalized(); }
  float GetVertical() const { return ySpeedMultiplier * androidSpeedMultiplier * getNormAcceleration().y; }
  float GetHorizontal() const { return androidSpeedMultiplier * getNormAcceleration().x; }
  void ResetX() { lowPassValue.x = 0; }
  void ResetY() { lowPassValue.y = 0; }
  void ResetZ() { lowPassValue.z = 0; }

 private:
  void OnStarted() override;
  void OnFrame() override;

  Vector3 lowPassValue;
};

// Leans its object with the device.
class RotateOnPlayerMoment : public Component {
 public:
  static void Describe(Members<RotateOnPlayerMoment>& members);

  float smooth = 2;
  float tiltAngle = 90;

 private:
  void OnCreated() override;
  void OnFrame() override;

  Ref<TiltInput> input;
};
