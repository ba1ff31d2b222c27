#pragma once

#include "engine/world/Component.h"

// The crown rush on the play dialog: the player's crown and the boosts that the level begins with.
class CrownRushView : public Component {
 public:
  static void Describe(Members<CrownRushView>& members);

  Ref<GameObject> crownrushInfoContent;

  void Refresh();
  void SetPowerups();
};
