#include "engine/picture/ColorTable.h"

#include <algorithm>

#include "engine/picture/Spans.h"

namespace engine {

bool ColorTable::Use(const Texture* texture) {
  const uint32_t wanted = texture ? texture->Version() : 0;
  if (wanted == version) return false;
  version = wanted;
  side = 0;
  if (!texture) return true;
  if (texture->Width() != texture->Height() * texture->Height()) {
    Log::Error("The picture " + texture->name + " is no table of colours: it needs one square tile for each row");
    return true;
  }
  side = texture->Height();
  const Pixels& from = texture->Fitting(1).Ready();
  colors.clear();
  for (int blue = 0; blue <= side; blue++) {
    for (int green = 0; green <= side; green++) {
      const uint32_t* row = from.Row(std::min(green, side - 1)) + std::min(blue, side - 1) * side;
      colors.insert(colors.end(), row, row + side);
      colors.push_back(row[side - 1]);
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
