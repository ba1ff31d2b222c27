#pragma once

class Camera;
class Canvas;

// Between places of the world around the camera and places on a canvas of its reference size. Nothing in the game uses
// it yet.
class CanvasWorldUtility {
 public:
  static Vector2 WorldToCanvasPoint(Vector3 world, const Canvas& canvas, const Camera& camera);
  static Vector3 CanvasToWorldPoint(Vector2 point, const Canvas& canvas, const Camera& camera);
};
