#pragma once

#include "engine/picture/Picture.h"
#include "engine/world/Component.h"
#include "engine/world/GameObject.h"

// Shows the world without perspective. Screen points are pixels of the picture from its lower left corner, viewport
// points shares of the camera's part of it; their z is the distance from the camera.
class Camera : public Component {
 public:
  static void Describe(Members<Camera>& members);

  float orthographicSize = 5;         // half the height of what it shows, in units
  Rect viewport{0, 0, 1, 1};          // its part of the picture, in shares
  float depth = 0;                    // the lowest draws first
  int layers = -1;                    // one bit for each layer of objects that it draws
  Color clearColor = Color::Black();  // clear leaves what the cameras before have drawn

  // The first running one whose object has the tag "MainCamera"; missing when there is none.
  static Ref<Camera> Main();
  // All that are running, the one that draws first in front.
  static std::vector<Camera*> InOrder();

  Rect PixelRect() const;
  Vector2 ViewSize() const;  // in units
  Vector3 WorldToScreen(Vector3 point) const;
  Vector3 ScreenToWorld(Vector3 point) const;
  Vector3 WorldToViewport(Vector3 point) const;
  Vector3 ViewportToWorld(Vector3 point) const;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// On the object of a camera: the finished picture goes through a table of colours, red along each tile, green from its
// top down, blue from tile to tile.
class ColorFilter : public Component {
 public:
  static void Describe(Members<ColorFilter>& members);
  Ref<Texture> table;  // 256 by 16 pixels or alike
};
