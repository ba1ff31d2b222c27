#pragma once

#include "engine/world/Component.h"

// Its lower edge lies at the pack of coins that the player would be offered.
class SetItemPosition : public Component {
 public:
  static void Describe(Members<SetItemPosition>& members);
  static float GetY();

 private:
  void OnEnabled() override;
};
