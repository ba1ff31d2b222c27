#pragma once

#include "engine/world/Component.h"

// Tells once, a frame after it starts, whether its object is near the screen.
class MyCamVisibility : public Component {
 public:
  static void Describe(Members<MyCamVisibility>& members);

  Action<> VisibilityChanged;
  bool isVisbile = false;

  void Check();
  void ShowMe(bool show);

 private:
  void OnStarted() override;

  bool first = true;
};
