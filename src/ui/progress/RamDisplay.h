#pragma once

#include "engine/world/Component.h"

class Text;

// For testers: how much memory the game uses, of how much it holds.
class RamDisplay : public Component {
 public:
  static void Describe(Members<RamDisplay>& members);

  float updateInterval = 0.5f;

 private:
  void OnStarted() override;
  void OnFrame() override;

  Ref<Text> uitext;
  float timeleft = 0;
};
