#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// What the painter reads and writes: rows from the top down, blue in the lowest byte and alpha in the highest, the
// colours multiplied with their alpha. A frame of one pixel repeats the edge, so that reading between pixels needs no
// tests.
struct Pixels {
  Pixels(int width, int height, float scale = 1);
  // Of pixels with four bytes each (red, green, blue, alpha) that are not multiplied.
  static void Multiply(const uint8_t* from, uint32_t* to, int count);
  static void Divide(const uint32_t* from, uint8_t* to, int count);

  uint32_t* Row(int y) { return &data[static_cast<size_t>(y + 1) * stride + 1]; }
  const uint32_t* Row(int y) const { return &data[static_cast<size_t>(y + 1) * stride + 1]; }
  // After the pixels were written.
  void RepeatEdges();
  Pixels Halved() const;

  int width, height, stride;
  float scale;  // pixels for one of the texture
  std::vector<uint32_t> data;
};

}  // namespace engine
