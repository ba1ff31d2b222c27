/*
 * Gathers the smallest and largest x and y of the points added and gives them as a Rect, leaving z
 * out.
 */
#pragma once

#include <algorithm>
#include <limits>

#include "engine/base/Math.h"

namespace engine {

// The room that some points take.
class Extent {
 public:
  void Add(Vector3 point) {
    left = std::min(left, point.x);
    right = std::max(right, point.x);
    bottom = std::min(bottom, point.y);
    top = std::max(top, point.y);
  }
  Rect Area() const { return left > right ? Rect() : Rect{left, bottom, right - left, top - bottom}; }

 private:
  static constexpr float far = std::numeric_limits<float>::max();
  // The ends start reversed, so the first point sets them all, and without points Area sees left
  // beyond right.
  float left = far, right = -far, bottom = far, top = -far;
};

}  // namespace engine
