#pragma once

#include "engine/world/Component.h"

// Stands at the height of the main camera whenever it is enabled.
class SetPosToCamera : public Component {
 public:
  static void Describe(Members<SetPosToCamera>& members);
  void FollowY(const GameObject& destination);

 private:
  void OnEnabled() override;
};

// Stands the lower the taller the screen is.
class SetSquirrelPositionOffset : public Component {
 public:
  static void Describe(Members<SetSquirrelPositionOffset>& members);

  float IPAD_DES = -0.28f;   // the height on screens up to 4:3
  float IPHONE_DES = -0.5f;  // and from 5:3 on

 private:
  static constexpr float ipad = 1.333333f, iphone = 1.666667f;

  void OnEnabled() override;
};
