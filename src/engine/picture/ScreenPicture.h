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
  const Pixels& Shown() const { return *pixels; }
  const DrawingList& Listed() const { return list; }  // until the step ends

 private:
  void List(const std::vector<Camera*>& cameras);
  void AwaitPixels(Patience patience);

  DrawingWalk walk;
  DrawingList list;
  Tiles tiles;
  ColorTable table;
  std::unique_ptr<Pixels> pixels;
};

}  // namespace engine
