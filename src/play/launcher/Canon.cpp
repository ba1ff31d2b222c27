/*
 * Turns the barrel to an aim and lets it swing back upright. RotateCanon acts at once and calls
 * off a rest; ResetCanon starts one, which OnFrame carries through, first the delay and then the
 * swing.
 */
#include "play/launcher/Canon.h"

#include "engine/world/Time.h"
#include "play/gameplay/GameplayController.h"
#include "play/launcher/Angles.h"

COMPONENT(Canon, Component) {}

namespace {

constexpr float returnTime = 0.25f;
constexpr float straightUp = 90;

}  // namespace

void Canon::RotateCanon(float angle) {
  isResting = false;
  // Unturned, the barrel points up, so an aim of 120 is a turn of 30.
  gameObject->SetRotation(Quaternion::AngleAxis(angle - straightUp, Vector3::Forward()));
}

void Canon::RotateCanon(Vector3 point, bool ifDownTouch) {
  if (ifDownTouch) point.x = -point.x;
  const float angle = AngleOf(Vector2(point - gameObject->Position()));
  RotateCanon(std::clamp(angle, GameplayController::MIN_ROTATION_ANGLE, GameplayController::MAX_ROTATION_ANGLE));
}

void Canon::ResetCanon(float delay) {
  delayDuration = delay;
  startTime = static_cast<float>(Time::Game());
  isResting = inDelay = true;
}

void Canon::OnFrame() {
  if (!isResting) return;
  const float passed = static_cast<float>(Time::Game()) - startTime;
  if (inDelay) {
    if (passed < delayDuration) return;
    startTime = static_cast<float>(Time::Game());
    inDelay = false;
  } else if (passed < returnTime) {
    // The share stays below 0.25, so the branch below makes the last step to upright.
    gameObject->SetUp(Lerp(gameObject->Up(), Vector3::Up(), passed));
  } else {
    gameObject->SetLocalEuler(ResetAngle);
  }
}
