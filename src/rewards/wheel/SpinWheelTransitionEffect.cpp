/*
 * Fires the animator's Transition trigger and hides the object when a completed animation reports
 * id 1; other ids are ignored.
 */
#include "rewards/wheel/SpinWheelTransitionEffect.h"

#include "engine/animation/Animator.h"

COMPONENT(SpinWheelTransitionEffect, Component) {
  FIELDS(animator);
  OPERATIONS(OnAnimationCompleted);
}

void SpinWheelTransitionEffect::ShowEffect() { animator->SetTrigger("Transition"); }

void SpinWheelTransitionEffect::OnAnimationCompleted(int id) {
  if (id == 1) gameObject->SetActive(false);
}
