#include "engine/picture/Raster.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/picture/Spans.h"

namespace engine {
namespace {

// A pixel belongs to a piece when its middle does, so that neighbours never share one nor leave one out.
int FirstPixel(float edge) { return static_cast<int>(std::ceil(std::clamp(edge, -1e6f, 1e6f) - 0.5f)); }

// The outline of a piece, asked row by row from the top down.
class Outline {
 public:
  explicit Outline(const std::array<Vector2, 4>& corners) {
    for (int i = 0; i < 4; i++) {
      Vector2 upper = corners[i], lower = corners[(i + 1) & 3];
      if (upper.y > lower.y) std::swap(upper, lower);
      Edge& edge = edges[count];
      edge.top = FirstPixel(upper.y);
      edge.bottom = FirstPixel(lower.y);
      if (edge.top >= edge.bottom) continue;
      edge.slope = (lower.x - upper.x) / (lower.y - upper.y);
      edge.start = upper.x - upper.y * edge.slope;
      count++;
    }
  }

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

int32_t Fixed(float value) { return static_cast<int32_t>(std::lrint(std::clamp(value, -32000.0f, 32000.0f) * 65536)); }

// Keeps what masks need for one piece after the other.
class Drawing {
 public:
  Drawing(const DrawingList& list, const Area& part) : list(list), part(part), shapes(list.masks.size()) {}

  // Whose first pixel lies at the origin.
  void Draw(const Piece& piece, Pixels& picture, int originX = 0, int originY = 0) {
    Area area = piece.Bounds().Shared(part);
    if (area.IsEmpty()) return;
    UseMask(piece.mask);
    if (shape) area = area.Shared(shape->room);
    const Outline outline(piece.corners);
    for (int y = area.top; y < area.bottom; y++) {
      int left = area.left, right = area.right;
      outline.Limit(y, left, right);
      for (const Outline& limit : limits) limit.Limit(y, left, right);
      for (; left < right; left += spanLength) {
        DrawSpan(piece, left, y, std::min(spanLength, right - left), picture.Row(y - originY) + left - originX);
      }
    }
  }

 private:
  void DrawSpan(const Piece& piece, int x, int y, int count, uint32_t* to) const {
    const float right = static_cast<float>(x) + 0.5f - piece.corners[0].x;
    const float down = static_cast<float>(y) + 0.5f - piece.corners[0].y;
    const auto at = [&](const Slope& slope) { return slope.start + slope.right * right + slope.down * down; };
    uint32_t pixels[spanLength];
    if (piece.pixels) {
      Read(piece, at(piece.column) - 0.5f, at(piece.row) - 0.5f, pixels, count);
    } else {
      std::fill_n(pixels, count, 0xffffffff);
    }
    if (piece.look == Look::Grey) Grey(pixels, count, 256);
    if (piece.look == Look::Locked) Grey(pixels, count, 180);
    if (piece.isTinted) {
      int32_t color[4], step[4];
      for (int c = 0; c < 4; c++) {
        color[c] = Fixed(at(piece.color[c]));
        step[c] = Fixed(piece.color[c].right);
      }
      Tint(pixels, count, color, step);
    }
    if (shape) ApplyMask(pixels, shape->pixels.Row(y - shape->room.top) + x - shape->room.left, count);
    switch (piece.blend) {
      case Piece::Blend::Over:
        return PutOver(to, pixels, count);
      case Piece::Blend::Add:
        return Add(to, pixels, count);
      case Piece::Blend::Erase:
        return Erase(to, pixels, count);
    }
  }

  static void Read(const Piece& piece, float column, float row, uint32_t* to, int count) {
    const Pixels& from = *piece.pixels;
    const Reading reading{Fixed(column), Fixed(row), Fixed(piece.column.right), Fixed(piece.row.right)};
    const auto isInside = [&](int64_t start, int64_t step, int size) {
      const int64_t end = start + step * (count - 1);
      return std::min(start, end) >= -65536 && std::max(start, end) < int64_t{size} << 16;
    };
    if (!piece.isPoint && isInside(reading.column, reading.columnStep, from.width) &&
        isInside(reading.row, reading.rowStep, from.height)) {
      ReadInside(from, reading, to, count);
    } else {
      ReadAnywhere(from, reading, to, count, piece.isRepeated, piece.isPoint);
    }
  }

  // The outlines of all masks around a piece, and the shapes of those that have one, drawn into one picture.
  void UseMask(int mask) {
    if (mask == used) return;
    used = mask;
    limits.clear();
    shape = nullptr;
    for (; mask >= 0; mask = list.masks[mask].around) {
      limits.emplace_back(list.masks[mask].corners);
      if (list.masks[mask].hasShape && !shape) shape = &ShapeOf(mask);
    }
  }

  // How opaque a mask is in each pixel of its room. Nothing shows outside.
  struct Shape {
    explicit Shape(const Area& room)
        : room(room), pixels(std::max(0, room.right - room.left), std::max(0, room.bottom - room.top)) {}
    Area room;
    Pixels pixels;
  };

  const Shape& ShapeOf(int mask) {
    std::unique_ptr<Shape>& made = shapes[static_cast<size_t>(mask)];
    if (made) return *made;
    const PieceMask& one = list.masks[static_cast<size_t>(mask)];
    Piece whole;
    whole.corners = one.corners;
    whole.mask = one.around;
    Piece cut = one.shape;
    cut.mask = one.around;
    cut.blend = one.isHole ? Piece::Blend::Erase : Piece::Blend::Over;
    made = std::make_unique<Shape>(whole.Bounds().Shared(part));
    if (made->room.IsEmpty()) return *made;
    Drawing inner(list, made->room);
    if (one.isHole) inner.Draw(whole, made->pixels, made->room.left, made->room.top);
    inner.Draw(cut, made->pixels, made->room.left, made->room.top);
    return *made;
  }

  const DrawingList& list;
  const Area part;
  std::vector<std::unique_ptr<Shape>> shapes;
  int used = -1;
  std::vector<Outline> limits;
  const Shape* shape = nullptr;
};

}  // namespace

Area Area::Shared(const Area& other) const {
  return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
          std::min(bottom, other.bottom)};
}

Area Area::Around(const Area& other) const {
  if (IsEmpty()) return other;
  if (other.IsEmpty()) return *this;
  return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
          std::max(bottom, other.bottom)};
}

Area Piece::Bounds() const {
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  return {FirstPixel(left), FirstPixel(top), FirstPixel(right), FirstPixel(bottom)};
}

Area DrawingList::Changed(const DrawingList& before, const Area& whole) const {
  if (masks != before.masks) return whole;
  const auto& now = pieces;
  const auto& then = before.pieces;
  Area changed;
  if (now.size() == then.size()) {
    for (size_t i = 0; i < now.size(); i++) {
      if (!(now[i] == then[i])) changed = changed.Around(now[i].Bounds()).Around(then[i].Bounds());
    }
  } else {
    const auto [first, firstThen] = std::mismatch(now.begin(), now.end(), then.begin(), then.end());
    const auto [last, lastThen] = std::mismatch(now.rbegin(), std::make_reverse_iterator(first), then.rbegin(),
                                                std::make_reverse_iterator(firstThen));
    for (auto one = first; one != last.base(); ++one) changed = changed.Around(one->Bounds());
    for (auto one = firstThen; one != lastThen.base(); ++one) changed = changed.Around(one->Bounds());
  }
  return changed.Shared(whole);
}

void Draw(const DrawingList& list, Pixels& picture, const Area& part) {
  Drawing drawing(list, part);
  for (const Piece& piece : list.pieces) drawing.Draw(piece, picture);
}

}  // namespace engine
