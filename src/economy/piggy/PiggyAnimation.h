#pragma once

#include "economy/piggy/PiggyFigure.h"

// The piggy comes in, breaks and is gone, each time its object is switched on.
class PiggyAnimation : public Component, public PiggyFigure {
 public:
  static void Describe(Members<PiggyAnimation>& members);

  Ref<GameObject> coinPos;  // from where the gems fly

 private:
  void OnEnabled() override;
  void AnimationCompleted(const std::string& animation);
};
