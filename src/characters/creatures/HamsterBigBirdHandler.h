#pragma once

#include "engine/world/Component.h"

class SkeletonView;

// The hamster in its cage. It fidgets after each shot; once its bubble is gone, its freed copy flies off and counts.
class HamsterBigBirdHandler : public Component {
 public:
  static void Describe(Members<HamsterBigBirdHandler>& members);

  Ref<SkeletonView> figure;
  bool isDeath = false;  // the freed copy

  void PlayAnimation();
  void BreakTheCage();

 private:
  void OnStarted() override;
  void OnDestroyed() override;
  void FlyAway();
};
