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
  std::vector<uint32_t> colors;  // mixed for each red, with the last green and the last blue twice
};

}  // namespace engine
