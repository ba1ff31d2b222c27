/*
 * Holds animators still for a delay after enabling, then restarts them; a second component lets an
 * object stop its own animation or destroy itself.
 */
#include "ui/objects/DelayedAnimator.h"

#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"

COMPONENT(DelayedAnimator, Component) {
  FIELDS(animators, delay);
  OPERATIONS(Activate, Deactivate);
}

void DelayedAnimator::OnEnabled() {
  // Drops a call that is still pending and stops the animators, so that they rest until the delay
  // is over.
  OnDisabled();
  Tween::Call(delay, Action<>(this, &DelayedAnimator::Activate), gameObject);
}

void DelayedAnimator::OnDisabled() {
  Tween::Cancel(gameObject);
  Deactivate();
}

void DelayedAnimator::Activate() {
  for (const Ref<Animator>& animator : animators) {
    if (!animator) continue;
    animator->SetEnabled(true);
    // Begins anew.
    animator->gameObject->SetActive(false);
    // Switching the object off and on is what restarts it; enabling the animator alone would not.
    animator->gameObject->SetActive(true);
  }
}

void DelayedAnimator::Deactivate() {
  for (const Ref<Animator>& animator : animators) {
    if (animator) animator->SetEnabled(false);
  }
}

COMPONENT(DisableAnimator, Component) { OPERATIONS(disableAnimator, Suicide, SuicideRandom); }

void DisableAnimator::OnStarted() {
  animator = gameObject->Get<Animator>();
  animationA = gameObject->Get<ClipPlayer>();
}

void DisableAnimator::disableAnimator() {
  // Either kind of player may be missing, so each is tested by itself.
  if (animator) {
    animator->Stop();
    animator->SetEnabled(false);
  }
  if (animationA) animationA->SetEnabled(false);
}

void DisableAnimator::Suicide() { gameObject->Destroy(0.1f); }

void DisableAnimator::SuicideRandom() { gameObject->Destroy(Random::Range(0.1f, 0.9f)); }
