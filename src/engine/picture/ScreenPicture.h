#pragma once

#include <memory>

#include "engine/picture/ColorTable.h"
#include "engine/picture/DrawingWalk.h"
#include "engine/picture/Raster.h"

namespace engine {

// The one picture that the window shows and captures copy.
class ScreenPicture {
 public:
  static ScreenPicture& Get();
  // Draws anew what has changed since the last time, and says where that is.
  Area Refresh();
  const Pixels& Shown() const { return *pixels; }

 private:
  DrawingWalk walk;
  DrawingList list, last;
  ColorTable table;
  std::unique_ptr<Pixels> pixels;
};

}  // namespace engine
