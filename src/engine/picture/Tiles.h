#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/picture/Raster.h"

namespace engine {

// The picture as a grid of squares. Each knows which pieces can be seen in it, and whether those are the same as in the
// list before. It keeps only numbers of that list, so nothing needs to outlive its picture. Below what moves in a
// square it also keeps the pixels of what rests there, so that a cloud or a snowflake doesn't have the whole sky drawn
// anew.
class Tiles {
 public:
  static constexpr int side = 32;

  void Sort(const DrawingList& list, const Area& whole);
  // With the next list all of them count as changed.
  void Forget() { tiles.clear(); }

  int Rows() const { return static_cast<int>(rows.size()); }
  int ChangedCount() const { return changedCount; }
  // Whether the list before had the same piece in the same place.
  bool IsStill(size_t piece) const { return isStill[piece]; }
  // Around all that have changed.
  Area Changed() const { return changed; }
  // Neighbours that have changed, as one area each.
  std::vector<Area> ChangedIn(int row) const;
  // Draws the changed tiles of a row. Threads may do that side by side.
  void DrawRow(int row, const DrawingList& list, Pixels& picture);
  // All that has changed since this was last asked, however many lists ago.
  std::vector<Area> TakeUnseen();

 private:
  struct Tile {
    uint64_t content = 0, contentBefore = 1;
    int floor = -1;  // the highest piece that covers all of it
    int still = -1;  // the highest piece below which nothing moves
    uint64_t stillContent = 0, keptContent = 0;
    int kept = -1;  // the highest piece of the kept pixels that show here, -1 when they don't
    bool hasMoving = false, isUnseen = false;
    bool HasChanged() const { return content != contentBefore; }
  };
  struct Entry {
    int piece;
    int first, last;  // columns of tiles
  };
  void Add(const Piece& piece, int index, const Area& bounds, bool isSolid);
  Area AreaOf(int row, int first, int last) const;
  template <class Test, class Use>
  void ForEachRun(int row, int first, int last, Test test, Use use) const;
  template <class Test>
  void Copy(int row, Test test, const Pixels& from, Pixels& to) const;
  template <class Test>
  void DrawPieces(int row, Test test, Raster& raster, const DrawingList& list, Pixels& picture) const;

  Area whole, changed;
  int columns = 0, changedCount = 0;
  uint64_t content = 0;                // of the whole list
  std::vector<uint64_t> marks;         // of each piece
  std::vector<uint64_t> marksBefore;   // sorted
  std::vector<bool> isStill;           // each piece that the list before had too
  std::unique_ptr<Pixels> keptPixels;  // of what rests below what moves
  std::vector<Tile> tiles;
  std::vector<std::vector<Entry>> rows;
};

}  // namespace engine
