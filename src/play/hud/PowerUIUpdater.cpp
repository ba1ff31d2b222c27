/*
 * Runs a boost's lantern from empty to earned. Add and FillPower raise _finalValue, and OnFrame
 * lets _fillValue climb after it until it reaches 1. The completion effect then plays, and only
 * after it is the boost reported as earned. SetDefaults empties the lantern again.
 */
#include "play/hud/PowerUIUpdater.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/helpers/QivExtensions.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LanternHandler.h"
#include "ui/audio/GameAudioManager.h"

COMPONENT(PowerUIUpdater, Component) {
  FIELDS(boostType, progressBar, powerUpCounterBG, powerUpEarned, powerupIdle, powerupCompleteEffect,
         PowerupAfterCompleteEffect, FilledObj);
}

float PowerUIUpdater::FillAmount() const { return progressBar->fillAmount; }

void PowerUIUpdater::SetDefaults() {
  // Also drops a completion that is still waiting, which could otherwise mark the emptied lantern
  // as earned.
  Tween::Cancel(gameObject);
  gameObject->SetLocalScale(1);
  if (powerUpCounterBG) powerUpCounterBG->sprite = powerupIdle;
  _finalValue = _fillValue = 0;
  fillSpeed = 1;
  progressBar->fillAmount = 0;
  isPowerupEarned = false;
  if (powerupCompleteEffect) {
    powerupCompleteEffect->SetActive(false);
    powerupCompleteEffect->SetLocalScale(1);
  }
  if (PowerupAfterCompleteEffect) PowerupAfterCompleteEffect->SetEnabled(false);
  QivExtensions::SafeSetActive(FilledObj, false);
}

void PowerUIUpdater::FillPower() {
  fillSpeed = 2.5f;
  // This adds 1 minus half the fill, enough from any level: at 0.4 it adds 0.8, which makes 1.2.
  _finalValue += ((1 - FillAmount()) + 1) * 100 / 200;
}

void PowerUIUpdater::Pulse() {
  // Ending on exactly 1 keeps overlapping pulses from adding up.
  Tween::Scale(gameObject, gameObject->LocalScale() * 1.05f, 0.05f).OnComplete([this] {
    gameObject->SetLocalScale(1);
  });
}

void PowerUIUpdater::OnFrame() {
  // A _fillValue of 1 or more also stops a second completion while isPowerupEarned is still false.
  if (isPowerupEarned || _fillValue >= 1 || _fillValue >= _finalValue) return;
  _fillValue = std::min(_fillValue + Time::Delta() * fillSpeed, _finalValue);
  FillProgress();
  if (_fillValue >= 1) OnPowerupComplete();
}

void PowerUIUpdater::FillProgress() { progressBar->fillAmount = std::clamp(_fillValue, 0.0f, 1.0f); }

void PowerUIUpdater::OnPowerupComplete() {
  if (!powerUpCounterBG) return;
  Tween::Value(
      0, 1, 2, [this](float share) { progressBar->fillAmount = share; }, gameObject);
  powerUpCounterBG->sprite = powerUpEarned;
  QivExtensions::SafeSetActive(powerupCompleteEffect, true);
  GameAudioManager::PlayClip(&GameAudioManager::SFXInGameEffect::lanterPowerCompleteClip);
  // Waits for the bar's run of 2 seconds to end, since the next step sets the bar to 0.
  Tween::Call(2.1f, {this, &PowerUIUpdater::OnPowerupCompleteContinue}, gameObject);
}

void PowerUIUpdater::OnPowerupCompleteContinue() {
  LanternHandler::Instance()->OnPowerEarned();
  isPowerupEarned = true;
  progressBar->fillAmount = 0;
  QivExtensions::SafeSetActive(powerupCompleteEffect, false);
  if (PowerupAfterCompleteEffect) PowerupAfterCompleteEffect->SetEnabled(true);
  QivExtensions::SafeSetActive(FilledObj, true);
  LanternHandler::ChooseNextPower();
  QivFirebaseAnalytics::SendLanternGenerated(boostType);
}
