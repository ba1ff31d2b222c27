/*
 * Tells how far a rectangle is on the screen by projecting its corners and counting those inside.
 * An upright panel that sticks halfway out on the left gives 2.
 */
#include "ui/placement/RectTransformExtensions.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"

int RectTransformExtensions::CountCornersVisibleFrom(const Transform& rect, const Camera& camera) {
  const Rect screen{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
  Vector3 corners[4];
  rect.WorldCorners(corners);
  return static_cast<int>(std::count_if(std::begin(corners), std::end(corners), [&](Vector3 corner) {
    return screen.Contains(Vector2(camera.WorldToScreen(corner)));
  }));
}
