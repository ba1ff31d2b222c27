/*
 * Keeps figures moving by event rather than by frame. AnimQueue starts the first animation, and
 * each completion then starts the next; TweenSpineController waits for its panel's tween to call
 * back before it starts its one animation.
 */
#include "ui/motion/AnimQueue.h"

#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "ui/panels/TweenMe.h"

COMPONENT(AnimQueue, Component) { FIELDS(useFixedLoopAnimationArray, animations, spineAnimation); }

void AnimQueue::Initialized() {
  currentAnim = 0;
  spineAnimation->Initialize(false);
  spineAnimation->Completed.AddOnce(this, &AnimQueue::OnAnimationCompleted);
  spineAnimation->Play(animations[0], false);
}

void AnimQueue::OnAnimationCompleted(const std::string&) {
  // With three animations the index runs 0, 1, 2, 0. It moves on in random mode too, though the
  // pick there does not use it.
  currentAnim = (currentAnim + 1) % animations.Count();
  const std::string next = useFixedLoopAnimationArray ? animations[currentAnim] : QivRandom::pickRandom(animations);
  spineAnimation->Play(next, false);
}

COMPONENT(TweenSpineController, Component) { FIELDS(tweenMe, isUI, skeletonGraphics, skeletonAnimation, animName); }

void TweenSpineController::OnEnabled() { tweenMe->Show(Action<>(this, &TweenSpineController::PlayAnimation)); }

void TweenSpineController::PlayAnimation() {
  const Ref<SkeletonView>& figure = isUI ? skeletonGraphics : skeletonAnimation;
  figure->Initialize(true);
  figure->Play(animName, true);
}
