#pragma once

#include "engine/world/Component.h"

// The stars that the player has earned in a level.
class LevelStars : public Component {
 public:
  static void Describe(Members<LevelStars>& members);
  List<Ref<GameObject>> stars;
  void SetStars(int star);
};
