#pragma once

#include "engine/world/Component.h"

class QivText;
class Slider;
enum class LiveEvent;

// What the events add to the play dialog: the player's crown with the boosts that the level begins with, and the chest
// of the key rush in place of the stars that the newest level doesn't have yet.
class CrownRushView : public Component {
 public:
  static void Describe(Members<CrownRushView>& members);

  Ref<GameObject> crownrushInfoContent, KeyRushContent, StarsContent;
  Ref<Slider> KeyProgressionSlider;
  Ref<QivText> CurrentKeysCollected;
  Ref<GameObject> ClaimButton, keyRushProgressPanel;  // the one of a full chest, or the keys so far

  void RefreshUI();
  void SetPopupUI(LiveEvent kind);
  void SetPowerups();
  void OpenKeyEventChest();
  void ShowCrownRushInfo();

 private:
  void ShowKeys();
};
