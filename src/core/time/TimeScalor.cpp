/*
 * Sets the engine's time scale and stacks the earlier ones, so that nested stops unwind in reverse
 * order.
 */
#include "core/time/TimeScalor.h"

#include "engine/world/Time.h"

void TimeScalor::Set(float scale) {
  Time::SetScale(scale);
  currentTimeScale = Time::Scale();
}

void TimeScalor::StopTime() {
  prevTime.push_back(Time::Scale());
  Set(0);
}

void TimeScalor::StartTime() {
  // Without a stop to undo, time runs at 1.
  if (prevTime.empty()) return Set(1);
  const float before = prevTime.back();
  prevTime.pop_back();
  Set(before);
}

void TimeScalor::SetAnimationSpeed(float speedMultiplier) {
  if (IstimeScalingEnable) Set(speedMultiplier);
}
