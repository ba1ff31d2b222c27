#pragma once

#include "engine/world/Component.h"

// Three buttons for testers who want to hear one track give way to another.
class BgMusicTest : public Component {
 public:
  static void Describe(Members<BgMusicTest>& members);

 private:
  void DrawTestersPanel() override;
};

class BgTestPlayMode : public Component {
 public:
  static void Describe(Members<BgTestPlayMode>& members);
};
