#pragma once

#include "core/QivSingleton.h"

// The stack of pauses: each dialog that stops time gives back the time scale that it found.
class TimeScalor : public QivSingleton<TimeScalor> {
 public:
  bool IstimeScalingEnable = false;

  float CurrentTimeScale() const { return currentTimeScale; }
  void StopTime();
  void StartTime();
  // Level play speeds itself up, as long as that is allowed.
  void SetAnimationSpeed(float speedMultiplier);

 private:
  void Set(float scale);

  List<float> prevTime;
  float currentTimeScale = 1;
};
