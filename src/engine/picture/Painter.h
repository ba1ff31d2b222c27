#pragma once

#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/picture/Picture.h"

struct Vertex {
  Vector3 place;    // in the drawing component's own space
  Vector2 texture;  // 0 to 1, from the lower left corner
  Color color;
};

// What a component's Draw gets. Places are in the component's own space; the painter takes them through the object's
// placement and the camera, and keeps to the groups and masks around it. What is drawn later lies above.
class Painter {
 public:
  virtual ~Painter() = default;
  // None as texture draws plain colour. The material may be none.
  virtual void Triangles(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                         std::span<const int> indices) = 0;
  // A whole rectangle, the common case and the fast one. A negative width or height of the texture's area mirrors it.
  virtual void Quad(const Texture* texture, const Material* material, const Rect& place, const Rect& textureArea,
                    Color color) = 0;
  // How many pixels of the picture one own unit takes, so that texts can be drawn sharp.
  virtual float PixelsPerUnit() const { return 1; }
  // Where a place of the component's own space lies on the picture, in pixels from its lower left corner.
  virtual Vector2 OnPicture(Vector2 place) const { return place; }
};
