#pragma once

#include <cmath>
#include <numbers>

#include "engine/base/Math.h"

// Aims are degrees counter-clockwise from the right, so that 90 is straight up.
inline float AngleOf(Vector2 direction) {
  return std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>;
}

inline Vector2 DirectionOf(float angle) {
  const float radians = angle * std::numbers::pi_v<float> / 180;
  return {std::cos(radians), std::sin(radians)};
}
