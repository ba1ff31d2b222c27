/*
 * Finds where the line of sight through a screen point meets a rectangle's plane, in the
 * rectangle's own coordinates.
 */
#include "engine/ui/ScreenPoints.h"

std::optional<Vector2> LocalPointAt(const Affine& place, Vector2 screen, const Camera& camera) {
  const Vector3 near = camera.ScreenToWorld({screen.x, screen.y, 0});
  const Vector3 sight = camera.ScreenToWorld({screen.x, screen.y, 1}) - near;
  const Vector3 normal = Cross(place.right, place.up);
  const float squared = normal.SquaredLength();
  const float facing = Dot(sight, normal);
  // Also true for a rectangle without area, whose normal is zero, so neither division below is by
  // zero.
  if (facing * facing <= squared * 1e-8f) return std::nullopt;
  const Vector3 point = near + sight * (Dot(place.origin - near, normal) / facing) - place.origin;
  // Solves point = x * right + y * up, also for slanted or scaled axes. With right (2, 0, 0), up
  // (0, 1, 0) and point (4, 3, 0), x is 8 / 4 = 2 and y is 12 / 4 = 3.
  return Vector2{Dot(Cross(point, place.up), normal) / squared, Dot(Cross(place.right, point), normal) / squared};
}

std::optional<Vector2> LocalPointAt(const Transform& rect, Vector2 screen, const Camera& camera) {
  return LocalPointAt(rect.ToWorld(), screen, camera);
}

std::optional<Vector3> WorldPointAt(const Transform& rect, Vector2 screen, const Camera& camera) {
  const std::optional<Vector2> local = LocalPointAt(rect, screen, camera);
  if (!local) return std::nullopt;
  return rect.WorldPoint(*local);
}
