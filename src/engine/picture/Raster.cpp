/*
 * Draws a piece row by row: its outline and those of its masks limit the row, PieceRow reads and
 * colours a span of pixels, the mask's shape thins them out, and Blend puts them into the picture.
 * Places are computed from the start of the whole row, not of the part asked for, so parts drawn
 * separately fit together. Shapes of masks are drawn on first use by a second Raster and kept, so
 * a Raster changes while it draws.
 */
#include "engine/picture/Raster.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Spans.h"

namespace engine {
namespace {

// A pixel belongs to a piece when its middle does, so that neighbours never share one nor leave one out.
int FirstPixel(float edge) {
  // Rounds edge - 0.5 up: 2.5 gives pixel 2, whose middle lies right on the edge, and 2.6 gives 3.
  // The cast cuts towards zero, which is already up for negative numbers. The clamp keeps the cast
  // within the range of int.
  const float middle = std::clamp(edge, -1e6f, 1e6f) - 0.5f;
  const int cut = static_cast<int>(middle);
  return cut + (static_cast<float>(cut) < middle);
}

int32_t Fixed(float value) {
  // Sixteen bits hold the fraction, so 1.5 becomes 98304. The limit of 32000 keeps the product
  // below 2^31.
  const float scaled = std::clamp(value, -32000.0f, 32000.0f) * 65536;
  return static_cast<int32_t>(scaled + std::copysign(0.5f, scaled));
}

// What a piece shows along its rows. All is counted in whole numbers from the first pixel of the row, so that it
// doesn't matter where a span begins.
class PieceRow {
 public:
  explicit PieceRow(const Piece& piece) : piece(piece) {
    reading.columnStep = Fixed(piece.column.right);
    reading.rowStep = Fixed(piece.row.right);
    for (size_t c = 0; c < 4; c++) {
      // Without a slope in the colour these values hold for the whole piece, and Begin leaves them
      // alone.
      color[c] = Fixed(piece.color[c].start);
      colorStep[c] = Fixed(piece.color[c].right);
      isShaded |= piece.color[c].right != 0 || piece.color[c].down != 0;
    }
  }

  // Takes the full stretch of the row, even where only a part of it will be read, since Read
  // counts its steps from this left end.
  void Begin(int y, int left, int right) {
    first = left;
    const Vector2 way = Vector2(static_cast<float>(left) + 0.5f, static_cast<float>(y) + 0.5f) - piece.corners[0];
    const auto at = [&](const Slope& slope) { return slope.start + slope.right * way.x + slope.down * way.y; };
    for (size_t c = 0; isShaded && c < 4; c++) color[c] = Fixed(at(piece.color[c]));
    if (!piece.pixels) return;
    // In a texture the middle of the first pixel lies at 0.5. Taking that off makes whole numbers
    // fall on the middles, so the fraction is the share of the next pixel.
    reading.column = Fixed(at(piece.column) - 0.5f);
    reading.row = Fixed(at(piece.row) - 0.5f);
    // Places change evenly, so testing both ends is enough. From -1 to just below the size, a
    // place and its next neighbour lie in the picture or its frame: at a width of 4, 3.9 reads
    // columns 3 and 4, and 4 is the frame.
    const auto staysInside = [&](int64_t start, int64_t step, int size) {
      const int64_t end = start + step * (right - left - 1);
      return std::min(start, end) >= -65536 && std::max(start, end) < int64_t{size} << 16;
    };
    isInside = !piece.isPoint && staysInside(reading.column, reading.columnStep, piece.pixels->width) &&
               staysInside(reading.row, reading.rowStep, piece.pixels->height);
  }

  void Read(int x, uint32_t* to, int count) const {
    // Multiplies instead of adding up span after span, so a pixel gets the same place whichever
    // span it falls into.
    const auto further = [&](int32_t start, int64_t step) { return static_cast<int32_t>(start + step * (x - first)); };
    const Reading at{further(reading.column, reading.columnStep), further(reading.row, reading.rowStep),
                     reading.columnStep, reading.rowStep};
    if (!piece.pixels) {
      FillWhite(to, count);
    } else if (isInside) {
      ReadInside(*piece.pixels, at, to, count);
    } else {
      ReadAnywhere(*piece.pixels, at, to, count, piece.isRepeated, piece.isPoint);
    }
    // Grey comes before the tint, so a grey piece can still take on a colour. Of 256, 180 leaves
    // about 70 percent of the brightness.
    if (piece.look == Look::Grey) Grey(to, count, 256);
    if (piece.look == Look::Locked) Grey(to, count, 180);
    if (!piece.isTinted) return;
    int32_t here[4];
    for (int c = 0; c < 4; c++) here[c] = further(color[c], colorStep[c]);
    Tint(to, count, here, colorStep);
  }

 private:
  const Piece& piece;
  Reading reading{};
  int32_t color[4], colorStep[4];
  int first = 0;
  bool isShaded = false, isInside = false;
};

void Blend(Piece::Blend how, uint32_t* to, const uint32_t* pixels, int count) {
  switch (how) {
    case Piece::Blend::Over:
      return PutOver(to, pixels, count);
    case Piece::Blend::Add:
      return Add(to, pixels, count);
    case Piece::Blend::Erase:
      return Erase(to, pixels, count);
  }
}

}  // namespace

// The outline of a piece, asked row by row from the top down.
class Raster::Outline {
 public:
  explicit Outline(const std::array<Vector2, 4>& corners) {
    for (int i = 0; i < 4; i++) {
      Vector2 upper = corners[i], lower = corners[(i + 1) & 3];
      if (upper.y > lower.y) std::swap(upper, lower);
      Edge& edge = edges[count];
      edge.top = FirstPixel(upper.y);
      edge.bottom = FirstPixel(lower.y);
      // An edge that crosses no middle of a row is dropped, and the next one takes its place in
      // the array. That covers level edges and the doubled corner of a triangle, so the division
      // below never has a height of zero.
      if (edge.top >= edge.bottom) continue;
      edge.slope = (lower.x - upper.x) / (lower.y - upper.y);
      edge.start = upper.x - upper.y * edge.slope;
      count++;
    }
  }

  // Whether all of its rows are alike.
  bool IsUpright() const { return count == 2 && edges[0].slope == 0 && edges[1].slope == 0; }

  // Narrows the stretch to what lies between the edges at the middle of row y. In a row that no
  // edge crosses, least stays above most and the stretch comes out empty.
  void Limit(int y, int& left, int& right) const {
    float least = 1e6f, most = -1e6f;
    for (int i = 0; i < count; i++) {
      if (y < edges[i].top || y >= edges[i].bottom) continue;
      const float x = edges[i].start + (static_cast<float>(y) + 0.5f) * edges[i].slope;
      least = std::min(least, x);
      most = std::max(most, x);
    }
    left = std::max(left, FirstPixel(least));
    right = std::min(right, FirstPixel(most));
  }

 private:
  struct Edge {
    int top, bottom;
    float slope, start;
  };
  Edge edges[4];
  int count = 0;
};

Raster::Raster(const DrawingList& list, const Area& room) : list(list), room(room), shapes(list.masks.size()) {}
Raster::~Raster() = default;

void Raster::Draw(const Piece& piece, const Area& part, Pixels& picture, int top) {
  // The bounds ignore the part, the area doesn't. Rows begin at the bounds, and only pixels of the
  // area are drawn.
  const Area bounds = BoundsOf(piece.corners).Shared(room), area = bounds.Shared(part);
  if (area.IsEmpty()) return;
  UseMask(piece.mask);
  const Outline outline(piece.corners);
  PieceRow row(piece);
  uint32_t pixels[spanLength];
  for (int y = area.top; y < area.bottom; y++) {
    int left = bounds.left, right = bounds.right;
    // An upright rectangle needs no edges, because its bounds were rounded by the same rule.
    if (!outline.IsUpright()) outline.Limit(y, left, right);
    for (const Outline& limit : limits) limit.Limit(y, left, right);
    const int end = std::min(right, area.right);
    int x = std::max(left, area.left);
    if (x < end) row.Begin(y, left, right);
    for (; x < end; x += spanLength) {
      const int count = std::min(spanLength, end - x);
      row.Read(x, pixels, count);
      // The shape starts at the top of the room, the picture at `top`: with a room from row 64 on,
      // row 70 is row 6 of the shape.
      if (shape) ApplyMask(pixels, shape->Row(y - room.top) + x, count);
      Blend(piece.blend, picture.Row(y - top) + x, pixels, count);
    }
  }
}

// The outlines of all masks around a piece, and the shapes of those that have one, drawn into one picture.
void Raster::UseMask(int mask) {
  // Pieces that follow each other under the same mask share the limits. The first value of -1 fits
  // the empty limits at the start.
  if (mask == used) return;
  used = mask;
  limits.clear();
  shape = nullptr;
  for (; mask >= 0; mask = list.masks[mask].around) {
    limits.emplace_back(list.masks[mask].corners);
    // The innermost shape is enough, because ShapeOf draws it under the masks around it. The
    // outlines are still gathered from the whole chain.
    if (list.masks[mask].hasShape && !shape) shape = &ShapeOf(mask);
  }
}

const Pixels& Raster::ShapeOf(int mask) {
  std::unique_ptr<Pixels>& made = shapes[static_cast<size_t>(mask)];
  if (made) return *made;
  const PieceMask& one = list.masks[static_cast<size_t>(mask)];
  Piece whole;
  whole.corners = one.corners;
  whole.mask = one.around;
  Piece cut = one.shape;
  cut.mask = one.around;
  cut.blend = one.isHole ? Piece::Blend::Erase : Piece::Blend::Over;
  made = std::make_unique<Pixels>(room.right, room.bottom - room.top);
  // UseMask of this Raster is still filling its limits, so the shape needs a Raster with its own.
  Raster inner(list, room);
  // A hole starts as the full outline in white, from which the shape is then erased. Other shapes
  // are drawn onto clear pixels.
  if (one.isHole) inner.Draw(whole, room, *made, room.top);
  inner.Draw(cut, room, *made, room.top);
  return *made;
}

Area Area::Shared(const Area& other) const {
  // Areas that don't touch give a left beyond the right or a top beyond the bottom, which counts
  // as empty.
  return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
          std::min(bottom, other.bottom)};
}

Area Area::Around(const Area& other) const {
  // An empty area must not count, or the default one would pull the result to the upper left
  // corner.
  if (IsEmpty()) return other;
  if (other.IsEmpty()) return *this;
  return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
          std::max(bottom, other.bottom)};
}

Area BoundsOf(const std::array<Vector2, 4>& corners) {
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  return {FirstPixel(left), FirstPixel(top), FirstPixel(right), FirstPixel(bottom)};
}

}  // namespace engine
