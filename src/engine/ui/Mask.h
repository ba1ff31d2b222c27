#pragma once

#include "engine/world/Component.h"

// Cuts what is below its object off at the object's rectangle, or to the shape of the image on the same object.
class Mask : public Component {
 public:
  static void Describe(Members<Mask>& members);

  bool byShape = false;  // the image need not be enabled

 private:
  void Appear(engine::DrawingWalk& walk) override;
};
