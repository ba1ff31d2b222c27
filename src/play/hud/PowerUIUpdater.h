#pragma once

#include "economy/BoostType.h"
#include "engine/world/Component.h"

class ClipPlayer;
class Image;
class Sprite;

// The lantern of one boost. It fills while the player pops bubbles and, once full, holds one free use of the boost.
class PowerUIUpdater : public Component {
 public:
  static void Describe(Members<PowerUIUpdater>& members);

  BoostType boostType = BoostType::None;
  Ref<Image> progressBar;
  Ref<Image> powerUpCounterBG;
  Ref<Sprite> powerUpEarned, powerupIdle;
  bool isPowerupEarned = false;
  Ref<GameObject> powerupCompleteEffect;       // while it becomes full
  Ref<ClipPlayer> PowerupAfterCompleteEffect;  // from then on
  Ref<GameObject> FilledObj;
  float _finalValue = 0, _fillValue = 0;  // what has arrived, and how much of it is shown; 1 is full
  float fillSpeed = 1;                    // in a second

  float FillAmount() const;
  void SetDefaults();
  void OnPowerUpUsed() { SetDefaults(); }
  void Add(float share) { _finalValue += share; }
  // All that is missing, at once.
  void FillPower();
  // For each spark that arrives.
  void Pulse();

 private:
  void OnEnabled() override { SetDefaults(); }
  void OnFrame() override;
  void FillProgress();
  void OnPowerupComplete();
  void OnPowerupCompleteContinue();
};
