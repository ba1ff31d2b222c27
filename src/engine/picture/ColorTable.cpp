/*
 * Turns a picture of a colour table into a list mixed in advance, with which Apply recolours rows.
 * Use has to come first, and it mixes only when the version differs from the last one.
 */
#include "engine/picture/ColorTable.h"

#include <algorithm>

#include "engine/picture/Spans.h"

namespace engine {

bool ColorTable::Use(const Texture* texture) {
  const uint32_t wanted = texture ? texture->Version() : 0;
  if (wanted == version) return false;
  version = wanted;
  // Stays 0 for no texture or one of the wrong shape, and Apply then leaves the colours alone. The
  // version is already noted, so the error is logged once and not on each call.
  side = 0;
  if (!texture) return true;
  if (texture->Width() != texture->Height() * texture->Height()) {
    Log::Error("The picture " + texture->name + " is no table of colours: it needs one square tile for each row");
    return true;
  }
  side = texture->Height();
  const Pixels& from = texture->Fitting(1).Ready();
  colors.clear();
  for (int red = 0; red < 256; red++) {
    for (int green = 0; green <= side; green++) {
      for (int blue = 0; blue <= side; blue++) {
        const int tile = std::min(blue, side - 1) * side, row = std::min(green, side - 1);
        // In 65536ths of a pixel. With side 16, red 255 gives 65535 + 1, times 15: exactly the
        // last column of the tile.
        const int column = tile * 65536 + (red * 257 + red / 128) * (side - 1);  // 255 becomes the last
        ReadAnywhere(from, {column, row * 65536, 0, 0}, &colors.emplace_back(), 1, false, false);
      }
    }
  }
  return true;
}

void ColorTable::Apply(Pixels& picture, const Area& part) const {
  if (side == 0) return;
  for (int y = part.top; y < part.bottom; y++) {
    Recolor(picture.Row(y) + part.left, part.right - part.left, colors.data(), side);
  }
}

}  // namespace engine
