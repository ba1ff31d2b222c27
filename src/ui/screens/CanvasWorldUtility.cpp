/*
 * Converts points by one factor for each axis, multiplying on the way to the canvas and dividing
 * on the way back.
 */
#include "ui/screens/CanvasWorldUtility.h"

#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"

Vector2 CanvasWorldUtility::WorldToCanvasPoint(Vector3 world, const Canvas& canvas, const Camera& camera) {
  // The orthographic size is half the visible height, hence the doubling: a reference height of
  // 800 at size 4 gives 100 canvas units for a world unit.
  const Vector2 perUnit = canvas.referenceResolution / (2 * camera.orthographicSize);
  return {world.x * perUnit.x, world.y * perUnit.y};
}

Vector3 CanvasWorldUtility::CanvasToWorldPoint(Vector2 point, const Canvas& canvas, const Camera& camera) {
  const Vector2 perUnit = canvas.referenceResolution / (2 * camera.orthographicSize);
  return {point.x / perUnit.x, point.y / perUnit.y, camera.gameObject->Position().z};
}
