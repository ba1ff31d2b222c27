#pragma once

#include <array>
#include <cstdint>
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

// Something that changes evenly over the picture: its value at a piece's first corner and what each pixel adds.
struct Slope {
  float start = 0, right = 0, down = 0;
  bool operator==(const Slope&) const = default;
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

  bool operator==(const Piece&) const = default;
  Area Bounds() const;
};

// Lets through what lies inside its corners and, when it has a shape, only as far as that is opaque.
struct PieceMask {
  int around = -1;  // the mask that holds besides
  std::array<Vector2, 4> corners;
  bool hasShape = false;
  Piece shape;
  bool isHole = false;  // lets through everything but the shape

  bool operator==(const PieceMask&) const = default;
};

struct DrawingList {
  std::vector<Piece> pieces;  // the lowest first
  std::vector<PieceMask> masks;
  // What differs from another list for a picture of the same size.
  Area Changed(const DrawingList& before, const Area& whole) const;
};

// Draws the list into this part of the picture, over what is there.
void Draw(const DrawingList& list, Pixels& picture, const Area& part);

}  // namespace engine
