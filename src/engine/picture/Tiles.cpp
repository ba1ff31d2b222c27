/*
 * Finds the tiles of the picture that a new drawing list changes, and draws only those. Sort must
 * come first: it gives each piece a fingerprint and lets Add chain these per tile, which also
 * notes the piece that hides all below it, the last one at rest and how much the kept picture
 * already shows. DrawRow then builds a row from the kept picture, the resting pieces and the
 * moving ones, and keeps the resting part for later lists. A list equal to the one before ends
 * Sort early, with no changed area.
 */
#include "engine/picture/Tiles.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <functional>
#include <span>
#include <utility>

namespace engine {
namespace {

// One number that stands for all that was added, in its order. Two that differ meet once in 2^64 times.
class Fingerprint {
 public:
  explicit Fingerprint(uint64_t begun = 0) : value(begun) {}
  operator uint64_t() const { return value; }

  // Adding 1 keeps zeros from vanishing: 0 added to 0 gives 1. The multiplication carries a
  // difference only to higher bits, so the shift brings it down again.
  Fingerprint& Add(uint64_t number) {
    value = (value ^ number) * 0x9e3779b97f4a7c15u + 1;
    value ^= value >> 29;
    return *this;
  }
  // The bits count, not the values: 0 and -0 differ, which costs no more than a needless redraw.
  Fingerprint& Add(float a, float b) {
    return Add(uint64_t{std::bit_cast<uint32_t>(a)} << 32 | std::bit_cast<uint32_t>(b));
  }
  Fingerprint& Add(const Slope& slope) { return Add(slope.start, slope.right).Add(slope.down, 0); }
  Fingerprint& Add(const std::array<Vector2, 4>& corners) {
    for (const Vector2 corner : corners) Add(corner.x, corner.y);
    return *this;
  }
  // Without its mask.
  Fingerprint& Add(const Piece& piece) {
    // The address of the pixels is left out: version and scale stand for them.
    Add(piece.corners).Add(piece.column).Add(piece.row).Add(piece.pixels ? piece.pixels->scale : 0, 0);
    for (const Slope& channel : piece.color) Add(channel);
    return Add(uint64_t{piece.version} << 32 | static_cast<uint64_t>(piece.look) << 16 |
               static_cast<uint64_t>(piece.blend) << 8 | piece.isRepeated << 1 | piece.isPoint);
  }

 private:
  uint64_t value;
};

// A mask with all those around it.
struct WholeMask {
  Area bounds;
  uint64_t mark = 0;
  bool isBox = true;  // it lets through all of its bounds
};

// The first side may be vertical or level, so quarter turns and mirrored pieces pass. The
// comparison is exact: the slightest tilt fails.
bool IsUpright(const std::array<Vector2, 4>& c) {
  return (c[0].x == c[1].x && c[1].y == c[2].y && c[2].x == c[3].x && c[3].y == c[0].y) ||
         (c[0].y == c[1].y && c[1].x == c[2].x && c[2].y == c[3].y && c[3].x == c[0].x);
}

// The masks around one come before it in the list.
std::vector<WholeMask> WholeMasks(const DrawingList& list, const Area& whole) {
  std::vector<WholeMask> made;
  for (const PieceMask& mask : list.masks) {
    // The mark goes on from that of the mask around, so a change in an outer mask alters the marks
    // of all inside it and of the pieces they cut.
    const WholeMask around = mask.around < 0 ? WholeMask{whole} : made[static_cast<size_t>(mask.around)];
    Fingerprint mark(around.mark);
    mark.Add(mask.corners);
    if (mask.hasShape) mark.Add(mask.shape).Add(mask.isHole);
    made.push_back({around.bounds.Shared(BoundsOf(mask.corners)), mark,
                    around.isBox && !mask.hasShape && IsUpright(mask.corners)});
  }
  return made;
}

// Whether it hides what is below wherever its picture is opaque.
bool IsSolid(const Piece& piece) {
  // The last two conditions keep the picture's rows level, because OpaqueIn works out rows and
  // columns separately.
  return piece.blend == Piece::Blend::Over && piece.color[3] == Slope{1, 0, 0} && IsUpright(piece.corners) &&
         piece.column.down == 0 && piece.row.right == 0;
}

// The columns in which a solid piece is opaque all the way down through an area; it errs on the narrow side.
Pixels::Columns OpaqueIn(const Piece& piece, const Area& area) {
  if (!piece.pixels) return {area.left, area.right};
  const Pixels& pixels = *piece.pixels;
  const auto rowAt = [&](int y) { return piece.row.start + piece.row.down * (y - piece.corners[0].y); };
  const auto [top, bottom] = std::minmax({rowAt(area.top), rowAt(area.bottom)});
  const auto columnAt = [&](int x) { return piece.column.start + piece.column.right * (x - piece.corners[0].x); };
  const auto [first, last] = std::minmax({columnAt(area.left), columnAt(area.right)});
  // Put as a negation so that NaN ends here too.
  if (!(top > -1 && bottom < pixels.height + 1 && first > -1 && last < pixels.width + 1)) return {};

  Pixels::Columns shared{0, pixels.width};
  // Mixing reads neighbours, so one more row at each end has to be opaque: from 3.5 to 7.5, rows 2
  // to 8 are looked at.
  const int end = std::min(static_cast<int>(bottom) + 2, pixels.height);
  for (int y = std::max(static_cast<int>(top) - 1, 0); y < end; y++) {
    const Pixels::Columns& row = pixels.opaque[static_cast<size_t>(y)];
    shared = {std::max(shared.left, row.left), std::min(shared.right, row.right)};
    if (shared.right <= shared.left) return {};
  }
  if (shared.right - shared.left == pixels.width) return {area.left, area.right};
  // One column is given up at each side below, so two would leave nothing. A step of 0 can't be
  // divided by.
  if (piece.column.right == 0 || shared.right - shared.left < 3) return {};
  const auto placeOf = [&](int column) {
    const float x = piece.corners[0].x + (column - piece.column.start) / piece.column.right;
    return std::clamp<float>(x, area.left, area.right);
  };
  // Columns 10 to 50, at half a column per pixel from x = 100, shrink to 11 and 49 and give 122 to
  // 198. A mirrored picture yields them in reverse, hence minmax; both ends are rounded inwards.
  const auto [left, right] = std::minmax({placeOf(shared.left + 1), placeOf(shared.right - 1)});
  return {static_cast<int>(std::ceil(left)), static_cast<int>(right)};
}

}  // namespace

void Tiles::Sort(const DrawingList& list, const Area& picture) {
  whole = picture;
  changed = {};
  changedCount = 0;
  const std::vector<WholeMask> masks = WholeMasks(list, whole);
  const auto maskOf = [&](const Piece& piece) {
    return piece.mask < 0 ? WholeMask{whole} : masks[static_cast<size_t>(piece.mask)];
  };
  std::swap(marks, marksBefore);
  marks.clear();
  Fingerprint all;
  for (const Piece& piece : list.pieces) all.Add(marks.emplace_back(Fingerprint(maskOf(piece).mark).Add(piece)));
  // The tiles then stay as the last differing list left them. The first call must go on even if
  // the fingerprints agree, as there are no tiles yet.
  if (std::exchange(content, all) == all && !tiles.empty()) return;

  // Only the old marks are sorted, as the new ones are looked up by the index of their piece. A
  // piece that merely moved up or down in the list counts as still; the chained content of its
  // tiles differs all the same.
  std::ranges::sort(marksBefore);
  isStill.clear();
  for (const uint64_t mark : marks) isStill.push_back(std::ranges::binary_search(marksBefore, mark));
  if (!keptPixels) keptPixels = std::make_unique<Pixels>(whole.right, whole.bottom);
  columns = (whole.right + side - 1) / side;
  rows.resize(static_cast<size_t>((whole.bottom + side - 1) / side));
  for (std::vector<Entry>& row : rows) row.clear();
  for (Tile& tile : tiles) {
    // All that belongs to one list starts afresh. The kept content must survive, since it tells
    // what the kept pixels show.
    tile = {.contentBefore = tile.content, .keptContent = tile.keptContent, .isUnseen = tile.isUnseen};
  }
  tiles.resize(rows.size() * columns);

  for (int index = 0; const Piece& piece : list.pieces) {
    const WholeMask mask = maskOf(piece);
    const Area bounds = BoundsOf(piece.corners).Shared(mask.bounds);
    if (!bounds.IsEmpty()) Add(piece, index, bounds, mask.isBox && IsSolid(piece));
    // Pieces that are masked away count too, or the indices would no longer match the marks.
    index++;
  }

  for (int row = 0; row < Rows(); row++) {
    ForEachRun(row, 0, columns - 1, std::mem_fn(&Tile::HasChanged), [&](int first, int last) {
      changed = changed.Around(AreaOf(row, first, last));
      changedCount += last - first + 1;
      for (int column = first; column <= last; column++) {
        tiles[static_cast<size_t>(row * columns + column)].isUnseen = true;
      }
    });
  }
}

// Called in the order of the list, since each piece goes on from what those below left in the
// tile. Example: 0 is solid and covers the tile, 1 rests, 2 moves and 3 rests. Then floor is 0 and
// still is 1; 3 is not kept although it rests, because it lies above 2.
void Tiles::Add(const Piece& piece, int index, const Area& bounds, bool isSolid) {
  const uint64_t mark = marks[static_cast<size_t>(index)];
  const bool rests = isStill[static_cast<size_t>(index)];
  const int first = bounds.left / side, last = (bounds.right - 1) / side;
  for (int row = bounds.top / side; row * side < bounds.bottom; row++) {
    rows[static_cast<size_t>(row)].push_back({index, first, last});
    const Area room = AreaOf(row, first, last);
    const bool isHighEnough = bounds.top <= room.top && bounds.bottom >= room.bottom;
    const Pixels::Columns opaque = isSolid && isHighEnough ? OpaqueIn(piece, room.Shared(bounds)) : Pixels::Columns{};
    for (int column = first; column <= last; column++) {
      Tile& tile = tiles[static_cast<size_t>(row * columns + column)];
      // A tile at the right edge may be cut off by the picture and needs covering only up to
      // there.
      if (opaque.left <= column * side && opaque.right >= std::min((column + 1) * side, whole.right)) {
        tile.floor = index;
        // Whatever lies below can't be seen now, so its changes must not cause a redraw and its
        // movement must not keep this piece from being kept.
        tile.content = 0;
        tile.still = tile.kept = -1;
        tile.hasMoving = false;
      }
      tile.content = Fingerprint(tile.content).Add(mark);
      // The kept pixels show exactly the pieces from the floor up to this one, so drawing can
      // start above it.
      if (tile.content == tile.keptContent) tile.kept = index;
      if (!rests) tile.hasMoving = true;
      if (tile.hasMoving) continue;
      tile.still = index;
      tile.stillContent = tile.content;
    }
  }
}

Area Tiles::AreaOf(int row, int first, int last) const {
  return whole.Shared({first * side, row * side, (last + 1) * side, (row + 1) * side});
}

// Hands over the first and the last column of each run of tiles that pass the test.
template <class Test, class Use>
void Tiles::ForEachRun(int row, int first, int last, Test test, Use use) const {
  const Tile* const line = &tiles[static_cast<size_t>(row * columns)];
  for (int column = first; column <= last; column++) {
    const int begin = column;
    while (column <= last && test(line[column])) column++;
    // With passes at 0, 1 and 3 this hands over 0 to 1, then 3 to 3. The loop then steps over the
    // tile that ended the run, which has failed already.
    if (column > begin) use(begin, column - 1);
  }
}

std::vector<Area> Tiles::ChangedIn(int row) const {
  std::vector<Area> areas;
  ForEachRun(row, 0, columns - 1, std::mem_fn(&Tile::HasChanged),
             [&](int first, int last) { areas.push_back(AreaOf(row, first, last)); });
  return areas;
}

std::vector<Area> Tiles::TakeUnseen() {
  std::vector<Area> areas;
  for (int row = 0; row < Rows(); row++) {
    ForEachRun(row, 0, columns - 1, std::mem_fn(&Tile::isUnseen),
               [&](int first, int last) { areas.push_back(AreaOf(row, first, last)); });
  }
  // Until this call the marks gather over several lists, so a change isn't lost when a newer list
  // follows.
  for (Tile& tile : tiles) tile.isUnseen = false;
  return areas;
}

template <class Test>
void Tiles::Copy(int row, Test test, const Pixels& from, Pixels& to) const {
  ForEachRun(row, 0, columns - 1, test, [&](int first, int last) {
    const Area area = AreaOf(row, first, last);
    for (int y = area.top; y < area.bottom; y++) {
      std::copy(from.Row(y) + area.left, from.Row(y) + area.right, to.Row(y) + area.left);
    }
  });
}

// Each piece on those tiles that pass the test for it.
template <class Test>
void Tiles::DrawPieces(int row, Test test, Raster& raster, const DrawingList& list, Pixels& picture) const {
  // The entries were added in the order of the list, so later pieces are drawn over earlier ones.
  for (const Entry& entry : rows[static_cast<size_t>(row)]) {
    const auto showsIt = [&](const Tile& tile) {
      return tile.HasChanged() && tile.floor <= entry.piece && tile.kept < entry.piece && test(tile, entry.piece);
    };
    ForEachRun(row, entry.first, entry.last, showsIt, [&](int first, int last) {
      raster.Draw(list.pieces[static_cast<size_t>(entry.piece)], AreaOf(row, first, last), picture);
    });
  }
}

void Tiles::DrawRow(int row, const DrawingList& list, Pixels& picture) {
  // With a floor or a kept picture every pixel gets covered anyway, so black would be wasted
  // there.
  const auto isBare = [](const Tile& tile) { return tile.HasChanged() && tile.floor < 0 && tile.kept < 0; };
  ForEachRun(row, 0, columns - 1, isBare, [&](int first, int last) {
    const Area area = AreaOf(row, first, last);
    constexpr uint32_t black = 0xff000000;  // the bars around the cameras
    for (int y = area.top; y < area.bottom; y++)
      std::fill(picture.Row(y) + area.left, picture.Row(y) + area.right, black);
  });
  Copy(
      row, [](const Tile& tile) { return tile.HasChanged() && tile.kept >= 0; }, *keptPixels, picture);

  Raster raster(list, AreaOf(row, 0, columns - 1));
  const auto rests = [](const Tile& tile, int piece) { return piece <= tile.still; };
  DrawPieces(row, rests, raster, list, picture);
  const auto isWorthKeeping = [](const Tile& tile) { return tile.HasChanged() && tile.kept < tile.still; };
  // This has to come between the two passes: earlier the resting pieces would be missing, later
  // the moving ones would be kept along with them.
  Copy(row, isWorthKeeping, picture, *keptPixels);
  for (Tile& tile : std::span(tiles).subspan(static_cast<size_t>(row * columns), static_cast<size_t>(columns))) {
    if (isWorthKeeping(tile)) tile.keptContent = tile.stillContent;
  }
  DrawPieces(row, std::not_fn(rests), raster, list, picture);
}

}  // namespace engine
