#pragma once

class Camera;
class Transform;

// How much of a rectangle is on the screen, told by its corners. Nothing in the game uses it yet.
class RectTransformExtensions {
 public:
  static int CountCornersVisibleFrom(const Transform& rect, const Camera& camera);
  static bool IsVisibleFrom(const Transform& rect, const Camera& camera) {
    return CountCornersVisibleFrom(rect, camera) > 0;
  }
  static bool IsFullyVisibleFrom(const Transform& rect, const Camera& camera) {
    return CountCornersVisibleFrom(rect, camera) == 4;
  }
};
