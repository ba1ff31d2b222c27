#pragma once

#include "engine/world/Component.h"

// Lets its canvas keep its width on phones and its height on tablets.
class SetCanvasSetting : public Component {
 public:
  static void Describe(Members<SetCanvasSetting>& members);

  // Templates carry these; nothing follows from them.
  bool enablePixelPerfect = true;
  bool changeRefResolution = true;
  int renderMode = 1;

 private:
  void OnEnabled() override;
};
