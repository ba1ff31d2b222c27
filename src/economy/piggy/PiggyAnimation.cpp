/*
 * Plays Entry, then Break, then closes the panel. The end of one animation starts the next step,
 * so the chain hangs on these two names and on a PlaneTweener at the same object.
 */
#include "economy/piggy/PiggyAnimation.h"

#include "ui/panels/PlaneTweener.h"

COMPONENT(PiggyAnimation, Component) { FIELDS(skeletonAnimation, coinPos); }

void PiggyAnimation::OnEnabled() {
  if (skeletonAnimation) {
    skeletonAnimation->Initialize(false);
    skeletonAnimation->Completed.AddOnce(this, &PiggyAnimation::AnimationCompleted);
  }
  SetSkin();
  PlayAnimation("Entry", false, 1);
}

void PiggyAnimation::AnimationCompleted(const std::string& animation) {
  if (animation == "Entry") {
    PlayAnimation("Break", false, 1);
  } else if (animation == "Break") {
    gameObject->Get<PlaneTweener>()->CloseDisable();
  }
}
