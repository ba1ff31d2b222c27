#pragma once

#include <string>

#include "engine/picture/Picture.h"

// The picture that the player sees, in pixels from its lower left corner. Its size never changes.
class Screen {
 public:
  static int Width();
  static int Height();

  // The picture as the world stands now, as a new texture that belongs to the caller. Wait for the end of the frame to
  // catch what this step has moved. It also works without a window.
  static Texture* Capture();
  static Texture* Capture(const Rect& pixels);
  static void SavePng(const std::string& path);  // throws when the file can't be written
};
