#pragma once

#include "engine/world/Component.h"

class SkeletonView;
class TweenMe;

// Plays a figure's animations one after another, in their order or by chance.
class AnimQueue : public Component {
 public:
  static void Describe(Members<AnimQueue>& members);

  bool useFixedLoopAnimationArray = false;
  List<std::string> animations;
  Ref<SkeletonView> spineAnimation;

  void Initialized();

 private:
  void OnAnimationCompleted(const std::string& animation);

  int currentAnim = 0;
};

// Lets a figure move once its panel is there.
class TweenSpineController : public Component {
 public:
  static void Describe(Members<TweenSpineController>& members);

  Ref<TweenMe> tweenMe;
  bool isUI = false;  // the figure on the canvas, else the one in the world
  Ref<SkeletonView> skeletonGraphics;
  Ref<SkeletonView> skeletonAnimation;
  std::string animName;

 private:
  void OnEnabled() override;
  void PlayAnimation();
};
