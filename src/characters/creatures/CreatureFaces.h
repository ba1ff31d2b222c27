#pragma once

#include "characters/creatures/FaceDirection.h"
#include "characters/themes/Themes.h"
#include "engine/world/Component.h"

// What the template of a freed bird says about it.
class BabyBirdItem : public Component {
 public:
  static void Describe(Members<BabyBirdItem>& members);

  RescueBirdTheme me = RescueBirdTheme::None;
  FaceDirection faceFlyDirection = FaceDirection::NONE;
  bool flyAwayBird = false;  // leaves the screen instead of landing
};

// The same for a freed fruit baby.
class FrootyItem : public Component {
 public:
  static void Describe(Members<FrootyItem>& members);

  FrootyBirdTheme me = FrootyBirdTheme::None;
  FaceDirection faceFlyDirection = FaceDirection::NONE;
  bool flyAwayBird = false;
};
