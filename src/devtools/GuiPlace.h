#pragma once

#include "engine/base/Math.h"

// The testers' keys stand on whole pixels.
inline Rect GuiPlace(int x, int y, int width, int height) {
  return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)};
}
