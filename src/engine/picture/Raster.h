#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Pixels.h"

namespace engine {

// Whole pixels from the upper left corner; right and bottom lie outside.
struct Area {
  int left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Area&) const = default;
  bool IsEmpty() const { return left >= right || top >= bottom; }
  Area Shared(const Area& other) const;
  Area Around(const Area& other) const;
};

// The pixels whose middle may lie between the corners.
Area BoundsOf(const std::array<Vector2, 4>& corners);

// Something that changes evenly over the picture: its value at a piece's first corner and what each pixel adds.
struct Slope {
  float start = 0, right = 0, down = 0;
  bool operator==(const Slope&) const = default;
  Slope operator*(float by) const { return {start * by, right * by, down * by}; }
};

// A triangle or a rectangle, turned or not, of one picture or colour. Places are pixels from the upper left corner.
struct Piece {
  enum class Blend : uint8_t { Over, Add, Erase };

  std::array<Vector2, 4> corners;  // around it; a triangle names its last one twice
  const Pixels* pixels = nullptr;  // none is plain colour
  uint32_t version = 0;            // of the pixels
  Slope column, row;               // in the pixels
  std::array<Slope, 4> color;      // blue, green, red, alpha; shares
  int mask = -1;                   // by its place in the list
  Look look = Look::Normal;
  Blend blend = Blend::Over;
  bool isTinted = false;    // the colour is not plain white
  bool isRepeated = false;  // beyond its edge the picture begins again
  bool isPoint = false;     // the nearest pixel counts, nothing between them
};

// Lets through what lies inside its corners and, when it has a shape, only as far as that is opaque.
struct PieceMask {
  int around = -1;  // the mask that holds besides
  std::array<Vector2, 4> corners;
  bool hasShape = false;
  Piece shape;
  bool isHole = false;  // lets through everything but the shape
};

// The pixels that it points to live until the step ends, whatever happens to their textures meanwhile.
struct DrawingList {
  std::vector<Piece> pieces;  // the lowest first
  std::vector<PieceMask> masks;
};

// Draws pieces of a list into a room of the picture, and keeps what their masks need. A pixel comes out the same
// whichever part is drawn with it, as long as the room has the same left and right edge.
class Raster {
 public:
  Raster(const DrawingList& list, const Area& room);
  ~Raster();

  // Over what is there. The first pixel of the picture lies in the row `top`.
  void Draw(const Piece& piece, const Area& part, Pixels& picture, int top = 0);

 private:
  class Outline;
  void UseMask(int mask);
  const Pixels& ShapeOf(int mask);

  const DrawingList& list;
  const Area room;
  std::vector<std::unique_ptr<Pixels>> shapes;  // how opaque each mask is in the room
  int used = -1;
  std::vector<Outline> limits;
  const Pixels* shape = nullptr;
};

}  // namespace engine
