#pragma once

#include "characters/creatures/FaceDirection.h"
#include "characters/themes/Themes.h"
#include "engine/world/Component.h"

// What a pet's template says about it.
class RescuablePet : public Component {
 public:
  static void Describe(Members<RescuablePet>& members);

  RescuablePetTheme me = RescuablePetTheme::None;
  FaceDirection faceFlyDirection = FaceDirection::NONE;
  bool flyAwayBird = false;  // after its rescue
};
