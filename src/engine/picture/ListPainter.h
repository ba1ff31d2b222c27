#pragma once

#include <vector>

#include "engine/picture/DrawingWalk.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Raster.h"

class Camera;

namespace engine {

// Takes down what graphics draw, as it lies on the picture.
class ListPainter final : public Painter {
 public:
  ListPainter(DrawingList& list, const DrawingWalk& walk, Vector2 size);
  // Clears the camera's part of the picture; what is shown from here on is seen through it.
  void Use(const Camera& through);
  void Show(const Shown& one);

  void Triangles(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                 std::span<const int> indices) override;
  void Quad(const Texture* texture, const Material* material, const Rect& place, const Rect& textureArea,
            Color color) override;
  float PixelsPerUnit() const override;
  Vector2 OnPicture(Vector2 place) const override;

 private:
  // From some space to the picture, where y runs down.
  struct Projection {
    Vector2 right{1, 0}, up{0, 1}, forward, origin;
    Vector2 Point(Vector3 p) const { return origin + right * p.x + up * p.y + forward * p.z; }
    Projection Of(const Affine& inner) const;
    std::array<Vector2, 4> Corners(const Rect& area) const;
  };
  bool IsOnPicture(const Rect& bounds) const;
  int MaskOnPicture(int wanted);
  int HoleIn(const Rect& place, const Rect& textureArea, const Material& material);

  DrawingList& list;
  const DrawingWalk& walk;
  const Vector2 size;
  Projection camera;  // from the world
  Projection own;     // from the space of the graphic that is drawing
  Rect seen;          // the camera's part of the picture
  int cameraMask = -1;
  std::vector<int> masks;  // the place in the list of each of the walk's
  Color tint;
  int mask = -1;
};

}  // namespace engine
