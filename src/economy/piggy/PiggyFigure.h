#pragma once

#include "engine/animation/SkeletonView.h"

// The piggy as a moving figure, dressed up when it is a vault.
class PiggyFigure {
 public:
  Ref<SkeletonView> skeletonAnimation;

  // Goes on with what is playing already.
  void PlayAnimation(const std::string& animName, bool loop, float timeScale);
  void SetSkin();
};
