#include "engine/picture/Spans.h"

#include <algorithm>

// Every pixel of the game passes through these loops. They are written so that the compiler works on many pixels at
// once, and it does so in debug builds too.
#define INLINE inline __attribute__((always_inline))

namespace engine {
namespace {

constexpr uint32_t even = 0x00ff00ff;  // two of the four channels, with room for products between them
constexpr uint32_t odd = 0xff00ff00;

// By a share of 256.
INLINE uint32_t Times(uint32_t pixel, uint32_t share) {
  return ((pixel & even) * share >> 8 & even) | ((pixel >> 8 & even) * share & odd);
}

INLINE uint32_t Mixed(uint32_t a, uint32_t b, uint32_t shareOfB) {
  const uint32_t shareOfA = 256 - shareOfB;
  return (((a & even) * shareOfA + (b & even) * shareOfB) >> 8 & even) |
         (((a >> 8 & even) * shareOfA + (b >> 8 & even) * shareOfB) & odd);
}

// 255 becomes 65536.
INLINE uint32_t WholeOf(uint32_t channel) { return (channel & 255) * 257 + (channel >> 7 & 1); }

INLINE uint32_t ShareOf(int32_t place) { return static_cast<uint32_t>(place) >> 8 & 255; }

// Most pictures are not turned: their rows are mixed first, then the neighbours in the row that comes out.
constexpr int longestRow = 4 * spanLength;

FOR_EACH_MACHINE void ReadStraight(const uint32_t* __restrict upper, const uint32_t* __restrict lower, int length,
                                   Reading at, uint32_t* __restrict to, int count) {
  uint32_t row[longestRow], left[spanLength], right[spanLength];
  const uint32_t down = ShareOf(at.row);
  for (int i = 0; i < length; i++) row[i] = Mixed(upper[i], lower[i], down);
  if (at.columnStep == 65536) {
    const uint32_t* const from = row + (at.column >> 16);
    const uint32_t share = ShareOf(at.column);
    for (int i = 0; i < count; i++) to[i] = Mixed(from[i], from[i + 1], share);
    return;
  }
  for (int i = 0; i < count; i++) {
    const uint32_t* const pair = row + ((at.column + i * at.columnStep) >> 16);
    left[i] = pair[0];
    right[i] = pair[1];
  }
  for (int i = 0; i < count; i++) to[i] = Mixed(left[i], right[i], ShareOf(at.column + i * at.columnStep));
}

FOR_EACH_MACHINE void ReadTurned(const uint32_t* __restrict from, int stride, Reading at, uint32_t* __restrict to,
                                 int count) {
  uint32_t upperLeft[spanLength], upperRight[spanLength], lowerLeft[spanLength], lowerRight[spanLength];
  for (int i = 0; i < count; i++) {
    const int column = (at.column + i * at.columnStep) >> 16, row = (at.row + i * at.rowStep) >> 16;
    const uint32_t* const upper = from + row * stride + column;
    upperLeft[i] = upper[0];
    upperRight[i] = upper[1];
    lowerLeft[i] = upper[stride];
    lowerRight[i] = upper[stride + 1];
  }
  for (int i = 0; i < count; i++) {
    const uint32_t down = ShareOf(at.row + i * at.rowStep), right = ShareOf(at.column + i * at.columnStep);
    to[i] = Mixed(Mixed(upperLeft[i], lowerLeft[i], down), Mixed(upperRight[i], lowerRight[i], down), right);
  }
}

}  // namespace

void ReadInside(const Pixels& from, Reading at, uint32_t* to, int count) {
  const int32_t end = at.column + at.columnStep * (count - 1);
  const int first = std::min(at.column, end) >> 16;
  const int length = (std::max(at.column, end) >> 16) + 2 - first;
  if (at.rowStep != 0 || length > longestRow) return ReadTurned(from.Row(0), from.stride, at, to, count);
  const uint32_t* const upper = from.Row(at.row >> 16) + first;
  at.column -= first * 65536;
  ReadStraight(upper, upper + from.stride, length, at, to, count);
}

void ReadAnywhere(const Pixels& from, Reading at, uint32_t* to, int count, bool repeated, bool point) {
  const auto fold = [&](int64_t place, int size) {
    if (!repeated) return static_cast<int>(std::clamp<int64_t>(place, 0, size - 1));
    place %= size;
    return static_cast<int>(place < 0 ? place + size : place);
  };
  for (int i = 0; i < count; i++) {
    const int64_t column = at.column + int64_t{at.columnStep} * i, row = at.row + int64_t{at.rowStep} * i;
    if (point) {
      to[i] = from.Row(fold((row + 0x8000) >> 16, from.height))[fold((column + 0x8000) >> 16, from.width)];
      continue;
    }
    const int left = fold(column >> 16, from.width), right = fold((column >> 16) + 1, from.width);
    const uint32_t* const upper = from.Row(fold(row >> 16, from.height));
    const uint32_t* const lower = from.Row(fold((row >> 16) + 1, from.height));
    const uint32_t down = row >> 8 & 255;
    to[i] = Mixed(Mixed(upper[left], lower[left], down), Mixed(upper[right], lower[right], down), column >> 8 & 255);
  }
}

FOR_EACH_MACHINE void Grey(uint32_t* pixels, int count, uint32_t brightness) {
  for (int i = 0; i < count; i++) {
    const uint32_t p = pixels[i];
    const uint32_t light = (29 * (p & 255) + 150 * (p >> 8 & 255) + 77 * (p >> 16 & 255)) * brightness >> 16;
    pixels[i] = (p & 0xff000000) | light * 0x010101;
  }
}

FOR_EACH_MACHINE static void TintEvenly(uint32_t* pixels, int count, uint32_t blue, uint32_t green, uint32_t red,
                                        uint32_t alpha) {
  for (int i = 0; i < count; i++) {
    const uint32_t p = pixels[i];
    pixels[i] = (p & 255) * blue >> 8 | ((p >> 8 & 255) * green & 0xff00) | ((p >> 16 & 255) * red & 0xff00) << 8 |
                ((p >> 24) * alpha & 0xff00) << 16;
  }
}

void Tint(uint32_t* pixels, int count, const int32_t color[4], const int32_t step[4]) {
  const bool isEven = std::all_of(step, step + 4, [](int32_t s) { return s == 0; });
  const bool isBelowOne = std::all_of(color, color + 4, [](int32_t c) { return c >= 0 && c <= 65536; });
  if (isEven && isBelowOne) {
    const auto share = [&](int channel) { return static_cast<uint32_t>(color[channel] + 128) >> 8; };
    return TintEvenly(pixels, count, share(0), share(1), share(2), share(3));
  }
  for (int i = 0; i < count; i++) {
    const auto channel = [&](int c) {
      const int64_t by = std::max<int64_t>(color[c] + int64_t{step[c]} * i, 0);
      return static_cast<uint32_t>(std::min<int64_t>(((pixels[i] >> (8 * c) & 255) * by + 0x8000) >> 16, 255));
    };
    const uint32_t alpha = channel(3);  // no channel of a multiplied pixel is larger
    pixels[i] = std::min(channel(0), alpha) | std::min(channel(1), alpha) << 8 | std::min(channel(2), alpha) << 16 |
                alpha << 24;
  }
}

FOR_EACH_MACHINE void ApplyMask(uint32_t* __restrict pixels, const uint32_t* __restrict mask, int count) {
  for (int i = 0; i < count; i++) pixels[i] = Times(pixels[i], (mask[i] >> 24) + (mask[i] >> 31));
}

FOR_EACH_MACHINE void Recolor(uint32_t* pixels, int count, const uint32_t* __restrict table, int side) {
  const int row = side + 1, layer = row * row;
  const auto steps = static_cast<uint32_t>(side - 1);
  for (int i = 0; i < count; i++) {
    const uint32_t p = pixels[i];
    const uint32_t blue = WholeOf(p) * steps, green = WholeOf(p >> 8) * steps, red = WholeOf(p >> 16) * steps;
    const uint32_t* const at = table + (blue >> 16) * layer + (green >> 16) * row + (red >> 16);
    const uint32_t toBlue = blue >> 8 & 255, toGreen = green >> 8 & 255, toRed = red >> 8 & 255;
    const uint32_t near = Mixed(Mixed(at[0], at[1], toRed), Mixed(at[row], at[row + 1], toRed), toGreen);
    const uint32_t far =
        Mixed(Mixed(at[layer], at[layer + 1], toRed), Mixed(at[layer + row], at[layer + row + 1], toRed), toGreen);
    pixels[i] = Mixed(near, far, toBlue);
  }
}

FOR_EACH_MACHINE void PutOver(uint32_t* __restrict to, const uint32_t* __restrict pixels, int count) {
  for (int i = 0; i < count; i++) to[i] = pixels[i] + Times(to[i], 256 - (pixels[i] >> 24));
}

FOR_EACH_MACHINE void Add(uint32_t* __restrict to, const uint32_t* __restrict pixels, int count) {
  for (int i = 0; i < count; i++) {
    uint32_t sum = 0;
    for (int shift = 0; shift < 32; shift += 8) {
      sum |= std::min((to[i] >> shift & 255) + (pixels[i] >> shift & 255), 255u) << shift;
    }
    to[i] = sum;
  }
}

FOR_EACH_MACHINE void Erase(uint32_t* __restrict to, const uint32_t* __restrict pixels, int count) {
  for (int i = 0; i < count; i++) to[i] = Times(to[i], 256 - (pixels[i] >> 24));
}

}  // namespace engine
