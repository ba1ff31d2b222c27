#pragma once

#include "economy/BoostType.h"
#include "engine/world/Component.h"

// Shows one thing to players who have the boost and another to those who don't.
class BoosterInfoUI : public Component {
 public:
  static void Describe(Members<BoosterInfoUI>& members);

  BoostType myBoost = BoostType::None;
  List<Ref<GameObject>> enableWithBoost, disableWithBoost;

 private:
  void OnEnabled() override;
};
