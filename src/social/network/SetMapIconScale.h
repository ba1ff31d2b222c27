#pragma once

#include "engine/world/Component.h"

// The player's icon on the map is smaller where the photos of friends may stand around it.
class SetMapIconScale : public Component {
 public:
  static void Describe(Members<SetMapIconScale>& members);

  static constexpr float FB_SCALE = 0.27f, NON_FB_SCALE = 0.34f;
  static constexpr float FB_OFFSET = 0.24f, NON_FB_OFFSET = 0.4f;

 private:
  void OnCreated() override;
  void OnEnabled() override { Check(); }
  void OnDestroyed() override;
  void Check();
};
