/*
 * Guards calls to a skeleton, so that callers may pass one that is missing or an animation it does
 * not have. `Play` and `Queue` both pass through `CanPlay`, which logs the reason, and return
 * false without touching the skeleton.
 */
#include "characters/AnimCtrl.h"

#include "core/QivLog.h"
#include "engine/animation/SkeletonView.h"

bool AnimCtrl::IsValidAnimation(const Ref<SkeletonView>& skeleton, const std::string& animation) {
  return skeleton && skeleton->HasAnimation(animation);
}

bool AnimCtrl::IsValidAnimation(const Ref<SkeletonData>& data, const std::string& animation) {
  return data && data->HasAnimation(animation);
}

float AnimCtrl::GetAnimationDuration(const Ref<SkeletonView>& skeleton, const std::string& animation) {
  // A missing skeleton counts as 0 seconds, so a caller that waits for the length does not wait at
  // all.
  return skeleton ? skeleton->Duration(animation) : 0;
}

float AnimCtrl::GetAnimationDuration(const Ref<SkeletonData>& data, const std::string& animation) {
  return data ? data->Duration(animation) : 0;
}

bool AnimCtrl::CanPlay(const Ref<SkeletonView>& skeleton, const std::string& animation) {
  // The name is checked first, which also covers a null skeleton before its state is asked for.
  if (IsValidAnimation(skeleton, animation) && skeleton->HasState()) return true;
  QivLog::Error("Either animation name \"" + animation + "\" is not valid or animation state is missing");
  return false;
}

bool AnimCtrl::Play(const Ref<SkeletonView>& skeleton, const std::string& animation, bool loop, float timeScale) {
  if (!CanPlay(skeleton, animation)) return false;
  skeleton->Play(animation, loop);
  skeleton->timeScale = timeScale;
  return true;
}

bool AnimCtrl::Queue(const Ref<SkeletonView>& skeleton, const std::string& animation, bool loop, float timeScale,
                     float delay) {
  if (!CanPlay(skeleton, animation)) return false;
  skeleton->Queue(animation, loop, delay);
  // The speed belongs to the skeleton, not to the queued entry, and is set at once, whatever the
  // delay.
  skeleton->timeScale = timeScale;
  return true;
}
