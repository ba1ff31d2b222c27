#include "engine/picture/Pixels.h"

#include <algorithm>

namespace engine {

Pixels::Pixels(int width, int height, float scale)
    : width(width), height(height), stride(width + 2), scale(scale), data(static_cast<size_t>(stride) * (height + 2)) {}

void Pixels::Multiply(const uint8_t* from, uint32_t* to, int count) {
  for (int i = 0; i < count; i++, from += 4) {
    const uint32_t a = from[3];
    const auto part = [&](int channel) { return (from[channel] * a + 127) / 255; };
    to[i] = part(0) << 16 | part(1) << 8 | part(2) | a << 24;
  }
}

void Pixels::Divide(const uint32_t* from, uint8_t* to, int count) {
  for (int i = 0; i < count; i++, to += 4) {
    const uint32_t a = from[i] >> 24;
    for (int channel = 0; channel < 3; channel++) {
      const uint32_t value = from[i] >> (16 - channel * 8) & 255;
      to[channel] = static_cast<uint8_t>(a == 0 ? 0 : std::min(255u, (value * 255 + a / 2) / a));
    }
    to[3] = static_cast<uint8_t>(a);
  }
}

void Pixels::RepeatEdges() {
  for (int y = 0; y < height; y++) {
    uint32_t* row = Row(y);
    row[-1] = row[0];
    row[width] = row[width - 1];
  }
  std::copy_n(Row(0) - 1, stride, Row(-1) - 1);
  std::copy_n(Row(height - 1) - 1, stride, Row(height) - 1);
}

Pixels Pixels::Halved() const {
  Pixels half((width + 1) / 2, (height + 1) / 2, scale / 2);
  for (int y = 0; y < half.height; y++) {
    const uint32_t* upper = Row(2 * y);
    const uint32_t* lower = Row(2 * y + 1);  // beyond the last one the frame repeats it
    uint32_t* to = half.Row(y);
    for (int x = 0; x < half.width; x++) {
      uint32_t mean = 0;
      for (int shift = 0; shift < 32; shift += 8) {
        const auto channel = [&](uint32_t pixel) { return pixel >> shift & 255; };
        const uint32_t sum =
            channel(upper[2 * x]) + channel(upper[2 * x + 1]) + channel(lower[2 * x]) + channel(lower[2 * x + 1]);
        mean |= (sum + 2) / 4 << shift;
      }
      to[x] = mean;
    }
  }
  half.RepeatEdges();
  return half;
}

}  // namespace engine
