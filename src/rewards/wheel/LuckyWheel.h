#pragma once

#include <optional>

#include "engine/world/Component.h"

class Image;
class ProgressBarBase;
class QivAudioSource;
class QivButtonInteractable;
class TweenMe;

// A prize wheel of eight parts that knows before the spin where it will stop. The player only decides how fast it
// turns: the longer it was held, the faster. It turns clockwise, and part 0 begins below the pointer.
class LuckyWheel : public Component {
 public:
  static void Describe(Members<LuckyWheel>& members);

  static constexpr int MAX_PRIZES = 8;
  static constexpr float FORCE_MULTIPLIER = 300;  // degrees a second for each second of holding
  static constexpr float MIN_PRESS_TIME = 0.5f, MAX_PRESS_TIME = 3;
  static constexpr float SPEED_DOWN_TIME = 4;
  static constexpr float DISTANCE_FRAME_ADJUSTMENT = 1.008f;

  Ref<TweenMe> canSpinGameObject;  // invites to spin
  Ref<GameObject> wheelImage;
  Ref<GameObject> arrow;  // the pointer
  Ref<ProgressBarBase> tapPowerBar;
  Ref<GameObject> forceInputBtn;  // the button to hold
  Ref<QivButtonInteractable> closeButton;
  bool EnableKick = false;  // the pointer jumps at each hook
  List<float> hookPositions{0, 90, 180, 270};
  float hookWidthHalf = 10;
  float hookHitTime = 0.06f;

  bool CanSpin = false;

  // Before each spin. The result is the part that stands below the pointer in the end.
  void Initialize(int expected, const Action<>& start, const Action<>& spin, const Action<int>& result);
  void TapDown();
  void TapUp();
  void SpinWithOutTap() { Spin(2.5f); }
  void SetHeightDelta(float power);
  void ForceButtonStatus(bool shown);

  bool isRotating() const { return rotationSpeed > 0; }
  float GetAngle() const;  // from 0 to below 360

 private:
  void OnCreated() override;
  void OnEnabled() override { ShowWhatCanBeDone(); }
  void OnFrame() override;

  void ShowWhatCanBeDone();
  void Spin(float power);
  void PlanStop(float maxSpeed);
  void Turn(float seconds);
  void PlayWheelSound();
  void WheelStopped();
  void KickHook();
  bool IsTouchingHook() const;
  static float GetDesiredTime(float distance, float speed) { return 2 * distance / speed; }

  Ref<QivAudioSource> audioSource;
  Action<> OnStart, OnSpin;
  Action<int> OnResult;
  std::optional<double> tapDownTime;
  bool isTapDown = false;
  float rotationSpeed = 0;  // degrees a second
  float initialAngle = 0, angleTilt = 0;
  float targetAngle = 60;
  bool isStoppingWheel = false;
  float desiredDeAcceleration = 0;
  bool isKicking = false;
  int kickId = 0;
};
