#pragma once

#include "engine/base/Math.h"

// How the device is held, as the direction of its weight: upright is straight down.
class Tilt {
 public:
  static Vector3 Get();
  static void Set(Vector3 direction);
};
