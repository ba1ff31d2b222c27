#pragma once

#include "engine/world/Component.h"

class Material;

// Draws a figure with another material than its own.
class Tint : public Component {
 public:
  static void Describe(Members<Tint>& members);
  Ref<Material> keyMat, valueMat;

 private:
  void OnStarted() override;
};
