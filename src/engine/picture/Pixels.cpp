/*
 * Keeps a picture as multiplied 32-bit pixels inside a frame one pixel wide, and turns it from and
 * into plain bytes. Whoever writes rows calls FinishRows afterwards, which fills the frame and
 * notes the opaque stretches; Halved relies on that frame for odd sizes. When shared work makes
 * the pixels, Ready finishes that work before they are read.
 */
#include "engine/picture/Pixels.h"

#include <algorithm>

#include "engine/picture/SharedWork.h"

namespace engine {

// A width of 100 gives a stride of 110: two for the frame and eight behind it. The data is
// declared last, so Bytes() finds stride and height already set.
Pixels::Pixels(int width, int height, float scale, Memory memory)
    : width(width),
      height(height),
      stride(width + 2 + group),
      scale(scale),
      opaque(static_cast<size_t>(height)),
      data(static_cast<uint32_t*>(memory == Memory::Clear ? std::calloc(1, Bytes()) : std::malloc(Bytes())),
           std::free) {
  if (!data) throw std::bad_alloc();
}

Pixels::~Pixels() {
  // A part that still runs may write into the data, so it must end before the memory goes.
  if (making) making->GiveUp();
}

bool Pixels::IsReady() const { return !making || making->IsDone(); }

const Pixels& Pixels::Ready() const {
  if (!IsReady()) making->Finish();
  return *this;
}

void Pixels::Multiply(const uint8_t* from, uint32_t* to, int count) {
  for (int i = 0; i < count; i++, from += 4) {
    const uint32_t a = from[3];
    const auto part = [&](int channel) { return a == 255 ? from[channel] : (from[channel] * a + 127) / 255; };
    to[i] = a == 0 ? 0 : part(0) << 16 | part(1) << 8 | part(2) | a << 24;
  }
}

void Pixels::Divide(const uint32_t* from, uint8_t* to, int count) {
  for (int i = 0; i < count; i++, to += 4) {
    const uint32_t a = from[i] >> 24;
    for (int channel = 0; channel < 3; channel++) {
      const uint32_t value = from[i] >> (16 - channel * 8) & 255;
      // Rounds to the nearest and caps colours that exceed their alpha. Multiplying 200 by alpha
      // 128 gives 100, which comes back as 199.
      to[channel] = static_cast<uint8_t>(a == 0 ? 0 : std::min(255u, (value * 255 + a / 2) / a));
    }
    to[3] = static_cast<uint8_t>(a);
  }
}

void Pixels::ClearRows(int top, int bottom) {
  const int first = top == 0 ? -1 : top, end = bottom == height ? height + 1 : bottom;
  std::fill_n(Row(first) - 1, static_cast<size_t>(end - first) * stride, 0);
}

void Pixels::FinishRows(int top, int bottom) {
  const auto isOpaque = [](uint32_t pixel) { return pixel >= 0xff000000; };
  for (int y = top; y < bottom; y++) {
    uint32_t *const row = Row(y), *const end = row + width;
    row[-1] = row[0];
    row[width] = row[width - 1];
    Columns longest;
    for (uint32_t *first, *last = row; last != end;) {
      first = std::find_if(last, end, isOpaque);
      last = std::find_if_not(first, end, isOpaque);
      // Of equally long stretches the leftmost stays; a row without one keeps 0 to 0.
      if (last - first <= longest.right - longest.left) continue;
      longest = {static_cast<int>(first - row), static_cast<int>(last - row)};
    }
    opaque[static_cast<size_t>(y)] = longest;
  }
  // The ends of the row were set above, so these copies fill the corners of the frame too.
  if (top == 0) std::copy_n(Row(0) - 1, width + 2, Row(-1) - 1);
  if (bottom == height) std::copy_n(Row(height - 1) - 1, width + 2, Row(height) - 1);
}

std::unique_ptr<Pixels> Pixels::Halved() const {
  auto half = std::make_unique<Pixels>((width + 1) / 2, (height + 1) / 2, scale / 2);
  for (int y = 0; y < half->height; y++) {
    const uint32_t* upper = Row(2 * y);
    const uint32_t* lower = Row(2 * y + 1);  // beyond the last one the frame repeats it
    uint32_t* to = half->Row(y);
    for (int x = 0; x < half->width; x++, upper += 2, lower += 2) {
      const auto twoMeans = [&](int shift) {
        const auto two = [&](uint32_t pixel) { return pixel >> shift & 0x00ff00ff; };
        // Two channels are added at once: four times 255 and the 2 for rounding fit into 16 bits.
        // The outer mask drops the bits that slid down from the upper channel.
        return two((two(upper[0]) + two(upper[1]) + two(lower[0]) + two(lower[1]) + 0x00020002) >> 2 << shift) << shift;
      };
      to[x] = twoMeans(0) | twoMeans(8);
    }
  }
  half->FinishRows(0, half->height);
  return half;
}

}  // namespace engine
