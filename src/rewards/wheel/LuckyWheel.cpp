/*
 * Turns the wheel to a part fixed beforehand and reports where it stopped. Initialize sets the
 * target and the callbacks and allows one spin; a hold, a pull or SpinWithOutTap then leads to
 * Spin. The speed rises for a second, PlanStop works out the braking that ends at the target, and
 * OnFrame moves the wheel until WheelStopped passes the part to OnResult. Spin takes back CanSpin,
 * so Initialize is needed before the next one.
 */
#include "rewards/wheel/LuckyWheel.h"

#include "economy/ItemManager.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "ui/audio/BaseManager.h"
#include "ui/audio/QivAudioSource.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/panels/TweenMe.h"
#include "ui/progress/ProgressBar_Controller.h"

COMPONENT(LuckyWheel, Component) {
  FIELDS(canSpinGameObject, wheelImage, arrow, tapPowerBar, forceInputBtn, closeButton, EnableKick, hookPositions,
         hookWidthHalf, hookHitTime);
  OPERATIONS(TapDown, TapUp, SpinWithOutTap);
}

namespace {

constexpr float PART = 360.0f / LuckyWheel::MAX_PRIZES;

}  // namespace

void LuckyWheel::OnCreated() { audioSource = gameObject->Get<QivAudioSource>(); }

void LuckyWheel::ShowWhatCanBeDone() {
  if (canSpinGameObject) canSpinGameObject->gameObject->SetActive(CanSpin);
  ForceButtonStatus(ItemManager::Spins > 0);
}

void LuckyWheel::ForceButtonStatus(bool shown) {
  if (forceInputBtn) forceInputBtn->SetActive(shown);
}

float LuckyWheel::GetAngle() const {
  // fmod keeps the sign, so -30 has to become 330.
  const float angle = std::fmod(wheelImage->LocalEuler().z, 360.0f);
  return angle < 0 ? angle + 360 : angle;
}

void LuckyWheel::Initialize(int expected, const Action<>& start, const Action<>& spin, const Action<int>& result) {
  OnStart = start;
  OnSpin = spin;
  OnResult = result;
  // The middle of the part: 3 gives 3.5 * 45 = 157.5 degrees. Numbers out of range go to the
  // nearest part.
  targetAngle = (static_cast<float>(std::clamp(expected, 0, MAX_PRIZES - 1)) + 0.5f) * PART;
  rotationSpeed = 0;
  CanSpin = true;
  ShowWhatCanBeDone();
  if (!tapPowerBar) return;
  tapPowerBar->gameObject->SetActive(true);
  tapPowerBar->SetCurValue(0.01f);
}

// ---- The player's part ----

void LuckyWheel::TapDown() {
  if (!CanSpin) return;
  if (isTapDown) return TapUp();
  tapDownTime = Time::Real();
  isTapDown = true;
  OnStart();
}

void LuckyWheel::TapUp() {
  if (!CanSpin) return;
  isTapDown = false;
  if (tapDownTime && !isRotating()) Spin(static_cast<float>(Time::Real() - *tapDownTime));
}

void LuckyWheel::SetHeightDelta(float power) {
  if (CanSpin && !isRotating()) Spin(power);
}

// ---- The spin ----

void LuckyWheel::Spin(float power) {
  CanSpin = isTapDown = false;
  tapDownTime.reset();
  if (canSpinGameObject) canSpinGameObject->CloseDisable();
  OnSpin();
  PlayWheelSound();
  initialAngle = GetAngle();
  angleTilt = 0;
  // A hold of 2.5 seconds gives 750 degrees a second, and 3 or more give 900; below half a second
  // it is 150, which is also what exactly half a second gives.
  const float maxSpeed = power < MIN_PRESS_TIME ? 150 : std::min(power, MAX_PRESS_TIME) * FORCE_MULTIPLIER;
  rotationSpeed = 0.8f * maxSpeed;
  const auto rise = [this](float speed) { rotationSpeed = speed; };
  Tween::Value(rotationSpeed, maxSpeed, 1, rise, gameObject).OnComplete([this, maxSpeed] { PlanStop(maxSpeed); });
}

// As many whole turns as fit into 8 seconds, then on to the middle of the part.
void LuckyWheel::PlanStop(float maxSpeed) {
  // The angle falls as the wheel turns, so the way to go is the present angle less the target; 360
  // more keeps it above zero.
  const float distance = (GetAngle() - targetAngle + 360) * DISTANCE_FRAME_ADJUSTMENT;
  float stopTime = GetDesiredTime(distance, maxSpeed);
  for (int turns = 1; turns < 10; turns++) {
    const float time = GetDesiredTime(distance + 360 * static_cast<float>(turns), maxSpeed);
    // Longer times overwrite shorter ones. At 900 degrees a second and a distance of 400, eight
    // more turns take 7.3 seconds and are chosen, as nine would take 8.1. At 150 even one turn
    // more takes 10.1, so the first time stands.
    if (std::abs(time - SPEED_DOWN_TIME) < SPEED_DOWN_TIME) stopTime = time;
  }
  desiredDeAcceleration = maxSpeed / stopTime;
  isStoppingWheel = true;
}

void LuckyWheel::OnFrame() {
  // In small steps, so that a slow phone's wheel stops at the same place.
  constexpr auto step = static_cast<float>(Time::step);
  for (float left = Time::Delta(); left > 0 && isRotating(); left -= step) Turn(std::min(left, step));
  if (EnableKick) KickHook();
  if (!isTapDown || isRotating() || !tapPowerBar) return;
  // isTapDown implies a tapDownTime, as TapDown sets both and Spin clears both. The bar is full
  // after 3 seconds.
  tapPowerBar->SetCurValue(static_cast<float>(Time::Real() - *tapDownTime) / MAX_PRESS_TIME);
}

void LuckyWheel::Turn(float seconds) {
  if (isStoppingWheel) {
    rotationSpeed -= seconds * desiredDeAcceleration;
    if (rotationSpeed <= 0) return WheelStopped();
  }
  // Every second peg is heard, as it passes the pointer.
  const auto nextPeg = [this] { return std::ceil((initialAngle + angleTilt) / 90); };
  // The rounded value changes when the wheel crosses a multiple of 90: from 91 to 89 degrees it
  // goes from 2 to 1.
  const float before = nextPeg();
  angleTilt -= rotationSpeed * seconds;
  wheelImage->SetLocalEuler({0, 0, initialAngle + angleTilt});
  if (nextPeg() != before) PlayWheelSound();
}

void LuckyWheel::PlayWheelSound() {
  if (audioSource) audioSource->PlayOneShot(BaseManager::Instance()->sfxUI.spinWheel);
}

void LuckyWheel::WheelStopped() {
  rotationSpeed = 0;
  isStoppingWheel = false;
  if (closeButton) closeButton->SetInteractable(true);
  ForceButtonStatus(false);
  if (tapPowerBar) tapPowerBar->gameObject->SetActive(false);
  // 157.5 degrees give 4 - 1 = 3; exactly 0 would give -1 and is raised to 0.
  const int part = std::max(0, static_cast<int>(std::ceil(GetAngle() / PART)) - 1);
  // Comes last, since the receiver may call Initialize at once, and what that shows must not be
  // hidden again here.
  OnResult(part);
}

// ---- The pointer ----

void LuckyWheel::KickHook() {
  const bool touches = isRotating() && IsTouchingHook();
  if (touches == isKicking) return;
  isKicking = touches;
  Tween::Cancel(kickId);
  kickId = Tween::TurnTo(arrow.Get(), {0, 0, touches ? 15.0f : 0.0f}, hookHitTime);
}

bool LuckyWheel::IsTouchingHook() const {
  const float angle = GetAngle();
  return std::ranges::any_of(hookPositions, [&](float hook) { return std::abs(angle - hook) < hookWidthHalf; });
}
