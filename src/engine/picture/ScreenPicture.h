#pragma once

#include <memory>

#include "engine/picture/ColorTable.h"
#include "engine/picture/DrawingWalk.h"
#include "engine/picture/Raster.h"
#include "engine/picture/Tiles.h"

namespace engine {

// The one picture that the window shows and captures copy.
class ScreenPicture {
 public:
  static ScreenPicture& Get();
  // What a picture does about curves that are still being drawn in the size that it needs.
  enum class Patience {
    Wait,
    Hurry,  // after a moment it makes do with another size, and a later picture is sharp
  };
  // Draws anew what has changed since the last time, and says where that is.
  Area Refresh(Patience patience = Patience::Wait);
  // Whether everything has moved so slowly since the picture before that half as many would look the same.
  bool IsCalm() const { return isCalm; }
  // All that has changed since this was last asked.
  std::vector<Area> TakeUnseen() { return tiles.TakeUnseen(); }
  const Pixels& Shown() const { return *pixels; }
  const DrawingList& Listed() const { return list; }  // until the step ends

 private:
  void List(const std::vector<Camera*>& cameras);
  void AwaitPixels(Patience patience);
  bool IsSlow(const Piece& piece, const Piece& before) const;
  bool MovesSlowly() const;

  DrawingWalk walk;
  DrawingList list;
  std::vector<Piece> piecesBefore;  // their pixels may be gone
  int64_t step = 0;                 // of the last picture
  int steps = 1;                    // since the one before
  bool isCalm = false;
  Tiles tiles;
  ColorTable table;
  std::unique_ptr<Pixels> pixels;
};

}  // namespace engine
