#pragma once

#include <cstdint>
#include <vector>

#include "engine/picture/Picture.h"
#include "engine/picture/Raster.h"

namespace engine {

// Gives each colour of a picture another one: red runs along the tiles of the table, green from their top down, blue
// from tile to tile.
class ColorTable {
 public:
  // None leaves the colours. False when nothing has changed.
  bool Use(const Texture* texture);
  void Apply(Pixels& picture, const Area& part) const;

 private:
  uint32_t version = 0;
  int side = 0;                  // colours along each of the three edges
  std::vector<uint32_t> colors;  // with the first of each row once more behind the last, and so on
};

}  // namespace engine
