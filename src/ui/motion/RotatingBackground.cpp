/*
 * Gives objects a random angle or a steady turn. RotatingBackground adds up a tilt on each update
 * and puts it on top of the angle read at creation.
 */
#include "ui/motion/RotatingBackground.h"

#include "engine/base/Random.h"
#include "engine/world/Time.h"

COMPONENT(RandomRotation, Component) { FIELDS(resetEveryEnable); }

void RandomRotation::OnEnabled() {
  if (resetEveryEnable) SetRotation();
}

void RandomRotation::SetRotation() { gameObject->SetEuler({0, 0, Random::Range(-180.0f, 180.0f)}); }

COMPONENT(RotatingBackground, QivUpdater) {
  FIELDS(rotationSpeed, flip, maxAngleTilt, timeScaleIndependent, rotateYAxis);
}

void RotatingBackground::OnCreated() {
  SetUpdateConfig(0, true);
  initialAngle = rotateYAxis ? gameObject->Euler().y : gameObject->Euler().z;
}

void RotatingBackground::QivUpdate() {
  const float step = rotationSpeed * (timeScaleIndependent ? Time::RealDelta() : Time::Delta());
  angleTilt += isIncreasing ? step : -step;
  if (angleTilt >= maxAngleTilt) {
    // At the default 360, a tilt of 365 becomes 5, which looks the same, so the number stays small
    // without a visible jump.
    angleTilt -= maxAngleTilt;
    if (flip) isIncreasing = false;
  }
  // Without flip, only a negative rotationSpeed leads here.
  if (angleTilt <= -maxAngleTilt) {
    angleTilt += maxAngleTilt;
    if (flip) isIncreasing = true;
  }
  const float angle = initialAngle + angleTilt;
  gameObject->SetEuler(rotateYAxis ? Vector3{0, angle, 0} : Vector3{0, 0, angle});
}
