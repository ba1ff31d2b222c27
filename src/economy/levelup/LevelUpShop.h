#pragma once

#include "monetization/store/InAppItem.h"

// Help for the next level, at the price that fits the player.
class LevelUpShop : public InAppItem {
 public:
  static void Describe(Members<LevelUpShop>& members);

 private:
  void OnEnabled() override;
};
