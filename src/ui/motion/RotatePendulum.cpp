/*
 * Sets rotations each frame, either copied from another object or swung about a starting angle.
 * The pendulum keeps its tilt apart from that angle and adds the two anew each time.
 */
#include "ui/motion/RotatePendulum.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(CopyRotation, Component) { FIELDS(ObjectToCopy); }

void CopyRotation::OnFrame() {
  if (ObjectToCopy) gameObject->SetRotation(ObjectToCopy->Rotation());
}

COMPONENT(RotatePendulum, Component) { FIELDS(lifeTime, rotationSpeed, maxRotation, rotationAxis); }

void RotatePendulum::OnEnabled() { startTime = Time::Real(); }

void RotatePendulum::OnStarted() {
  const Vector3 angles = gameObject->Euler();
  initialAngle = rotationAxis == RotationAxis::Y ? angles.y : angles.z;
}

void RotatePendulum::OnFrame() {
  // The time counts from the latest enabling, and this last frame still swings.
  if (lifeTime && Time::Real() - startTime > *lifeTime) SetEnabled(false);
  Swing(rotationSpeed * Time::RealDelta());
  Vector3 angles = gameObject->Euler();
  (rotationAxis == RotationAxis::Y ? angles.y : angles.z) = initialAngle + angleTilt;
  gameObject->SetEuler(angles);
}

void RotatePendulum::Swing(float degrees) {
  angleTilt += isIncreasing ? degrees : -degrees;
  if (maxRotation <= 0 || std::abs(angleTilt) < maxRotation) return;
  // The side it went past decides the way back: at a limit of 10, a tilt of 10.2 is cut to 10 and
  // then falls.
  isIncreasing = angleTilt < 0;
  angleTilt = std::clamp(angleTilt, -maxRotation, maxRotation);
}
