#pragma once

#include "economy/BoostType.h"
#include "engine/world/Component.h"

// The picture of a boost on some other screen.
class BoostItem : public Component {
 public:
  static void Describe(Members<BoostItem>& members);

  BoostType me = BoostType::None;
  bool unlockedOnly = false;
  bool setMyIcon = false;

 private:
  void OnEnabled() override;
};
