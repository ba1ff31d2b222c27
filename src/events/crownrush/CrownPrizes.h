#pragma once

#include "engine/world/Component.h"

class Image;
class Material;
class ProgressBar_Controller;
class Sprite;

// The boosts that the player's crowns bring: what he has yet to win is grey.
class CrownPrizes : public Component {
 public:
  static void Describe(Members<CrownPrizes>& members);

  Ref<ProgressBar_Controller> crownFill;
  List<Ref<Image>> PowerupIndicator, PowerupBGs;  // one of each for a crown
  Ref<Sprite> NormalBg, ActiveBg;
  Ref<Material> disabledMaterial;

  void Show(int crowns);
  void SetCrownFill(int crowns);  // the bar alone
};
