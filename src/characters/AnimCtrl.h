#pragma once

#include <string>

#include "engine/base/Object.h"

class SkeletonData;
class SkeletonView;

// Asks and moves figures whose animations may differ from what the game expects.
class AnimCtrl {
 public:
  static bool IsValidAnimation(const Ref<SkeletonView>& skeleton, const std::string& animation);
  static bool IsValidAnimation(const Ref<SkeletonData>& data, const std::string& animation);
  // In seconds; 0 for one that isn't there.
  static float GetAnimationDuration(const Ref<SkeletonView>& skeleton, const std::string& animation);
  static float GetAnimationDuration(const Ref<SkeletonData>& data, const std::string& animation);

  // False, with an error in the log and nothing changed, when the figure can't play it.
  static bool Play(const Ref<SkeletonView>& skeleton, const std::string& animation, bool loop, float timeScale);
  static bool Queue(const Ref<SkeletonView>& skeleton, const std::string& animation, bool loop, float timeScale,
                    float delay = 0);

 private:
  static bool CanPlay(const Ref<SkeletonView>& skeleton, const std::string& animation);
};
