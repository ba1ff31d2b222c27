#include "rewards/wheel/SpinWheelTransitionEffect.h"

#include "engine/animation/Animator.h"

COMPONENT(SpinWheelTransitionEffect, Component) {
  members("animator", &SpinWheelTransitionEffect::animator);
  members.Operation("OnAnimationCompleted", &SpinWheelTransitionEffect::OnAnimationCompleted);
}

void SpinWheelTransitionEffect::ShowEffect() { animator->SetTrigger("Transition"); }

void SpinWheelTransitionEffect::OnAnimationCompleted(int id) {
  if (id == 1) gameObject->SetActive(false);
}
