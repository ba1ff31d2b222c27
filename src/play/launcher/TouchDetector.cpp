/*
 * Watches for two quick taps close together once the level has ended or time scaling is enabled,
 * then speeds up the animations and asks for them to be skipped. OnLateFrame passes presses to
 * Tapped and forgets a first tap that stays alone.
 */
#include "play/launcher/TouchDetector.h"

#include "core/time/TimeScalor.h"
#include "economy/piggy/PiggyBankCoinEffectUI.h"
#include "engine/input/Touches.h"
#include "engine/world/Time.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(TouchDetector, Component) {}

void TouchDetector::OnCreated() {
  if (!*instance) instance = Ref<TouchDetector>(this);
}

void TouchDetector::OnEnabled() {
  timeCounter = deltaPos = 0;
  touchCount = 0;
}

void TouchDetector::OnLateFrame() {
  const bool hasEnded = GameplayController::HasInstance() && GameplayController::Instance()->gameEnded;
  if (!hasEnded && !TimeScalor::Instance()->IstimeScalingEnable) return;
  const auto now = static_cast<float>(Time::Game());
  if (Touches::WasPressed()) return Tapped(now);
  if (touchCount == 0 || now - timeCounter <= TouchResetOffset) return;
  touchCount = 0;
  timeCounter = 0;
}

void TouchDetector::Tapped(float now) {
  if (touchCount == 0) {
    touchPoint = Touches::Pointer();
    touchCount = 1;
    timeCounter = now;
    return;
  }
  // With a first tap at 10.0 s, a second at 10.15 s counts and one at 10.22 s is ignored. An
  // ignored tap does not become a new first one.
  if (now - timeCounter >= timeOffset) return;
  deltaPos = (Touches::Pointer() - touchPoint).Length();
  if (deltaPos > distanceOffset) return;
  // Comes before SkipAnimation, so the higher speed applies even when that returns early.
  TimeScalor::Instance()->SetAnimationSpeed(1.5f);
  SkipAnimation();
}

// Gems on their way into the piggy bank are always shown.
void TouchDetector::SkipAnimation() {
  if (!PiggyBankCoinEffectUI::HasInstance() || PiggyBankCoinEffectUI::Instance()->IsEffectInProgress) return;
  if (GameplayController::HasInstance()) GameplayController::Instance()->SkipAnimations = true;
}
