/*
 * Reads, colours and blends rows of multiplied pixels, mostly eight at a time. Places in a texture
 * come as numbers with 16 bits of fraction, of which the upper 8 become shares of 256 for mixing
 * neighbours. The readers fill a span that the colouring loops then change, and PutOver, Add and
 * Erase bring it into the picture. Loops on a span may write up to a whole group and so need room
 * behind it, while those that change the picture keep the pixels beyond the count as they were.
 */
#include "engine/picture/Spans.h"

#include <algorithm>
#include <cstring>

// Every pixel of the game passes through these loops. They are written so that the compiler works on many pixels at
// once, and it does so in debug builds too.
#pragma GCC diagnostic ignored "-Wpsabi"  // groups are only handed to functions that are inlined
#define INLINED __attribute__((always_inline))
#define INLINE inline INLINED

namespace engine {
namespace {

// Compiles the work a second time for processors with wide registers, and takes that where it can.
#ifdef __x86_64__
template <class Work>
__attribute__((target("avx2"))) void WithWideRegisters(Work work) {
  // The work is inlined into this function and so is compiled for AVX2. A helper that were merely
  // called would keep the ordinary instructions, which is why the lambdas below carry INLINED too.
  work();
}
template <class Work>
INLINE void OnAnyMachine(Work work) {
  __builtin_cpu_supports("avx2") ? WithWideRegisters(work) : work();
}
#else
template <class Work>
INLINE void OnAnyMachine(Work work) {
  work();
}
#endif

constexpr uint32_t even = 0x00ff00ff;  // two of the four channels, with room for products between them
constexpr uint32_t odd = 0xff00ff00;

// The shares add up to 256, so each sum is at most 255 * 256 and stays in its 16 bits. The second
// pair is shifted down first, and its products come out in their old place. 200 and 100 with a
// share of 64 give 175.
INLINE uint32_t Mixed(uint32_t a, uint32_t b, uint32_t shareOfB) {
  const uint32_t shareOfA = 256 - shareOfB;
  return (((a & even) * shareOfA + (b & even) * shareOfB) >> 8 & even) |
         (((a >> 8 & even) * shareOfA + (b >> 8 & even) * shareOfB) & odd);
}

// A group of pixels, and the same seen as two numbers for each.
using Group = uint32_t __attribute__((vector_size(Pixels::group * 4)));
using GroupHalves = uint16_t __attribute__((vector_size(Pixels::group * 4)));
using GroupPlaces = int32_t __attribute__((vector_size(Pixels::group * 4)));

constexpr GroupPlaces lanes = {0, 1, 2, 3, 4, 5, 6, 7};

INLINE Group LoadGroup(const uint32_t* from) {
  Group group;
  // The copy allows any address, as rows and spans need not start at a multiple of the group's
  // size.
  std::memcpy(&group, from, sizeof group);
  return group;
}
INLINE void StoreGroup(uint32_t* to, const Group& group) { std::memcpy(to, &group, sizeof group); }
// Those beyond the count are clear.
INLINE Group LoadSome(const uint32_t* from, int count) { return LoadGroup(from) & Group(lanes < count); }

// Out of two groups that lie side by side.
INLINE Group Picked(const uint32_t* from, const GroupPlaces& places) {
  // Places run from 0 to 15, and 11 is number 3 of the second group. Each lane chooses its group
  // on its own, and both groups must be readable.
  const GroupPlaces at = places & 7;
  const auto pick = [&](const Group& g) INLINED {
    return Group{g[at[0]], g[at[1]], g[at[2]], g[at[3]], g[at[4]], g[at[5]], g[at[6]], g[at[7]]};
  };
  return places > 7 ? pick(LoadGroup(from + Pixels::group)) : pick(LoadGroup(from));
}
// The first holds the pairs 0, 1, 4 and 5, the second the others.
INLINE Group LeftOfPairs(const Group& a, const Group& b) {
  // Numbers from 8 on count in b. Since a holds the pairs 0, 1, 4 and 5, the left pixels come out
  // in the order of the lanes again.
  return __builtin_shufflevector(a, b, 0, 2, 8, 10, 4, 6, 12, 14);
}
INLINE Group RightOfPairs(const Group& a, const Group& b) {
  return __builtin_shufflevector(a, b, 1, 3, 9, 11, 5, 7, 13, 15);
}

// The lower half of a pixel holds blue and green, the upper one red and alpha; the mask leaves
// blue and red with 8 free bits above each.
INLINE GroupHalves BlueAndRed(const Group& pixels) { return GroupHalves(pixels) & 255; }
INLINE GroupHalves GreenAndAlpha(const Group& pixels) { return GroupHalves(pixels) >> 8; }
INLINE Group Joined(const GroupHalves& blueAndRed, const GroupHalves& greenAndAlpha) {
  // Takes products with shares of 256 and keeps the upper byte of each, which is the division by
  // 256.
  return Group(blueAndRed >> 8 | (greenAndAlpha & 0xff00));
}
INLINE GroupHalves ForBoth(const Group& shares) { return GroupHalves(shares | shares << 16); }
// The upper 8 bits of the fraction: a place of 1.25 is 81920 and gives a share of 64.
INLINE GroupHalves SharesOf(const GroupPlaces& places) { return ForBoth(Group(places) >> 8 & 255); }

// By shares of 256.
INLINE Group Times(const Group& pixels, const GroupHalves& shares) {
  return Joined(BlueAndRed(pixels) * shares, GreenAndAlpha(pixels) * shares);
}
INLINE Group Mixed(const Group& a, const Group& b, const GroupHalves& sharesOfB) {
  const GroupHalves sharesOfA = 256 - sharesOfB;
  return Joined(BlueAndRed(a) * sharesOfA + BlueAndRed(b) * sharesOfB,
                GreenAndAlpha(a) * sharesOfA + GreenAndAlpha(b) * sharesOfB);
}

// Most pictures are not turned, and have at most two pixels for one of the screen: their rows are mixed first, then the
// neighbours in the row that comes out. All that a group needs of it lies in two groups.
constexpr int longestStep = 2 * 65536;

INLINE void ReadStraight(const Pixels& from, Reading at, uint32_t* __restrict to, int count) {
  constexpr int group = Pixels::group, margin = 3 * group;
  const int32_t end = at.column + at.columnStep * (count - 1);
  // The step may be negative, so either end can be the lowest. The 2 counts the last pixel itself
  // and its right neighbour.
  const int first = std::min(at.column, end) >> 16, length = (std::max(at.column, end) >> 16) + 2 - first;
  const uint32_t *const upper = from.Row(at.row >> 16) + first, *const lower = upper + from.stride;
  // Steps of up to two pixels need twice the span. Lanes beyond the count can point before or
  // behind the mixed pixels; the margins take up those reads, whose results don't matter.
  uint32_t room[2 * spanLength + 2 * margin];
  uint32_t* const row = room + margin;
  // The row doesn't change along the span, so one share serves every pixel.
  const GroupHalves down = SharesOf(GroupPlaces{} + at.row);
  for (int i = 0; i < length; i += group) StoreGroup(row + i, Mixed(LoadGroup(upper + i), LoadGroup(lower + i), down));

  const GroupPlaces steps = lanes * at.columnStep;
  const int32_t lowest = std::min(0, (group - 1) * at.columnStep);
  int32_t column = at.column - first * 65536;
  for (int i = 0; i < count; i += group, column += group * at.columnStep) {
    const int begin = (column + lowest) >> 16;
    // Counted from the lowest lane's pixel, a place is below 1 + 7 * 2 = 15, so the two groups
    // that Picked reads are enough.
    const GroupPlaces places = steps + (column - begin * 65536), left = places >> 16;
    const uint32_t* const near = row + begin;
    StoreGroup(to + i, Mixed(Picked(near, left), Picked(near + 1, left), SharesOf(places)));
  }
}

// Mixes the four pixels around each place. They come as pairs of neighbours, which is half as many reads.
INLINE Group ReadAround(const uint32_t* from, int stride, const GroupPlaces& columns, const GroupPlaces& rows) {
  using Pairs = uint64_t __attribute__((vector_size(sizeof(Group))));
  // Places count from the first pixel of row 0 and may be negative: row -1 and column -1 give
  // -stride - 1, the corner of the frame.
  const GroupPlaces places = (rows >> 16) * stride + (columns >> 16);
  const auto pairs = [&](const uint32_t* row, int first) INLINED {
    const auto pair = [&](int lane) INLINED {
      uint64_t both;
      std::memcpy(&both, row + places[first + lane], sizeof both);
      return both;
    };
    // One call fetches the lanes first, first + 1, first + 4 and first + 5, the order that
    // LeftOfPairs and RightOfPairs expect.
    return Group(Pairs{pair(0), pair(1), pair(4), pair(5)});
  };
  const uint32_t* const lower = from + stride;
  const Group a = pairs(from, 0), b = pairs(from, 2), c = pairs(lower, 0), d = pairs(lower, 2);
  const GroupHalves down = SharesOf(rows);
  return Mixed(Mixed(LeftOfPairs(a, b), LeftOfPairs(c, d), down), Mixed(RightOfPairs(a, b), RightOfPairs(c, d), down),
               SharesOf(columns));
}

INLINE void ReadTurned(const Pixels& from, Reading at, uint32_t* __restrict to, int count) {
  for (int i = 0; i < count; i += Pixels::group) {
    // Lanes beyond the count fall back to the first place of the span, since their own could lie
    // outside the picture's memory. With 10 pixels the second group reads 8, 9 and six times 0.
    const GroupPlaces which = (lanes + i) & (lanes + i < count);
    const GroupPlaces columns = which * at.columnStep + at.column, rows = which * at.rowStep + at.row;
    StoreGroup(to + i, ReadAround(from.Row(0), from.stride, columns, rows));
  }
}

INLINE void TintEvenly(uint32_t* pixels, int count, uint32_t blueAndRed, uint32_t greenAndAlpha) {
  // Each 32-bit number carries two shares, the one for blue or green in its lower half and the one
  // for red or alpha in its upper half.
  const auto first = GroupHalves(Group{} + blueAndRed), second = GroupHalves(Group{} + greenAndAlpha);
  for (int i = 0; i < count; i += Pixels::group) {
    const Group some = LoadGroup(pixels + i);
    StoreGroup(pixels + i, Joined(BlueAndRed(some) * first, GreenAndAlpha(some) * second));
  }
}

}  // namespace

void ReadInside(const Pixels& from, Reading at, uint32_t* to, int count) {
  // The caller has made sure that the places stay within the picture and its frame, so neither way
  // tests them. Larger steps would overrun the small room of ReadStraight.
  const bool isStraight = at.rowStep == 0 && std::abs(at.columnStep) <= longestStep;
  OnAnyMachine([=, &from]()
                   INLINED { isStraight ? ReadStraight(from, at, to, count) : ReadTurned(from, at, to, count); });
}

void FillWhite(uint32_t* to, int count) {
  OnAnyMachine([=]() INLINED {
    for (int i = 0; i < count; i += Pixels::group) StoreGroup(to + i, ~Group{});
  });
}

void ReadAnywhere(const Pixels& from, Reading at, uint32_t* to, int count, bool repeated, bool point) {
  // Without repetition, places beyond the edge take the edge pixel. With it they begin again: at a
  // size of 4, -1 becomes 3, for which the negative remainder needs the size added.
  const auto fold = [&](int64_t place, int size) {
    if (!repeated) return static_cast<int>(std::clamp<int64_t>(place, 0, size - 1));
    place %= size;
    return static_cast<int>(place < 0 ? place + size : place);
  };
  for (int i = 0; i < count; i++) {
    const int64_t column = at.column + int64_t{at.columnStep} * i, row = at.row + int64_t{at.rowStep} * i;
    if (point) {
      // Whole numbers are the middles of pixels, so adding a half before cutting finds the
      // nearest: 2.5 gives 3.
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

void Grey(uint32_t* pixels, int count, uint32_t brightness) {
  OnAnyMachine([=]() INLINED {
    for (int i = 0; i < count; i++) {
      const uint32_t p = pixels[i];
      // The weights add up to 256, so white at brightness 256 stays 255 and at 180 becomes 179. A
      // weighted mean is never above the largest channel, so grey doesn't exceed an alpha that the
      // colours kept to.
      const uint32_t light = (29 * (p & 255) + 150 * (p >> 8 & 255) + 77 * (p >> 16 & 255)) * brightness >> 16;
      pixels[i] = (p & 0xff000000) | light * 0x010101;
    }
  });
}

void Tint(uint32_t* pixels, int count, const int32_t color[4], const int32_t step[4]) {
  const bool isEven = std::all_of(step, step + 4, [](int32_t s) { return s == 0; });
  const bool isBelowOne = std::all_of(color, color + 4, [](int32_t c) { return c >= 0 && c <= 65536; });
  // Shares from 0 to 1 keep the products within 16 bits, so the quick loop can do them. Slopes and
  // larger shares need the slow one below.
  if (isEven && isBelowOne) {
    // Rounds to shares of 256: 65536 becomes exactly 256 and changes nothing, 32768 becomes 128.
    const auto share = [&](int channel) { return static_cast<uint32_t>(color[channel] + 128) >> 8; };
    const uint32_t blueAndRed = share(0) | share(2) << 16, greenAndAlpha = share(1) | share(3) << 16;
    return OnAnyMachine([=]() INLINED { TintEvenly(pixels, count, blueAndRed, greenAndAlpha); });
  }
  for (int i = 0; i < count; i++) {
    const auto channel = [&](int c) {
      // A slope may lead below zero, which counts as none. Above one the result is capped: 200 by
      // 1.5 gives 300, thus 255, and a colour is then held to its alpha.
      const int64_t by = std::max<int64_t>(color[c] + int64_t{step[c]} * i, 0);
      return static_cast<uint32_t>(std::min<int64_t>(((pixels[i] >> (8 * c) & 255) * by + 0x8000) >> 16, 255));
    };
    const uint32_t alpha = channel(3);  // no channel of a multiplied pixel is larger
    pixels[i] = std::min(channel(0), alpha) | std::min(channel(1), alpha) << 8 | std::min(channel(2), alpha) << 16 |
                alpha << 24;
  }
}

void ApplyMask(uint32_t* __restrict pixels, const uint32_t* __restrict mask, int count) {
  OnAnyMachine([=]() INLINED {
    for (int i = 0; i < count; i += Pixels::group) {
      const Group open = LoadGroup(mask + i);
      // Adding the highest bit turns 255 into 256, so a fully open mask leaves pixels unchanged,
      // while 0 still clears them.
      StoreGroup(pixels + i, Times(LoadGroup(pixels + i), ForBoth((open >> 24) + (open >> 31))));
    }
  });
}

void Recolor(uint32_t* pixels, int count, const uint32_t* __restrict table, int side) {
  OnAnyMachine([=]() INLINED {
    const auto placesOf = [&](const Group& channel) INLINED {
      // 255 * 257 + 1 is 65536, a whole one, so the largest channel value lands exactly on side -
      // 1.
      return GroupPlaces((channel & 255) * 257 + (channel >> 7 & 1)) * (side - 1);  // 255 becomes the last
    };
    uint32_t before[Pixels::group] = {};
    // Fits the group of zeros in `before`: blue, green and red of 0 lead to the first entry of the
    // table.
    Group made = Group{} + table[0];
    for (int i = 0; i < count; i += Pixels::group) {
      const Group some = LoadGroup(pixels + i);
      if (std::memcmp(pixels + i, before, sizeof before) != 0) {  // many are like the one before
        // The table holds one square under the other, one for each value of red, with blue along
        // the row and green downwards. Squares have side + 1 rows and columns, so that the last
        // place has neighbours to read.
        const GroupPlaces square = GroupPlaces(some >> 16 & 255) * (side + 1);
        made = ReadAround(table, side + 1, placesOf(some), placesOf(some >> 8) + square * 65536);
        StoreGroup(before, some);
      }
      // This works in the picture itself, so pixels behind the count must keep their colours.
      StoreGroup(pixels + i, lanes < count - i ? made : some);
    }
  });
}

void PutOver(uint32_t* __restrict to, const uint32_t* __restrict pixels, int count) {
  OnAnyMachine([=]() INLINED {
    for (int i = 0; i < count; i += Pixels::group) {
      const Group above = LoadSome(pixels + i, count - i);
      // An alpha of 128 leaves half of what is below: 100 over 200 gives 100 + 100. As long as no
      // colour exceeds its alpha, the sum stays within 255 and can't carry into the next channel.
      // Cleared lanes leave the picture as it is.
      StoreGroup(to + i, above + Times(LoadGroup(to + i), 256 - ForBoth(above >> 24)));
    }
  });
}

void Add(uint32_t* __restrict to, const uint32_t* __restrict pixels, int count) {
  OnAnyMachine([=]() INLINED {
    for (int i = 0; i < count; i += Pixels::group) {
      const Group above = LoadSome(pixels + i, count - i), below = LoadGroup(to + i);
      const GroupHalves first = BlueAndRed(above) + BlueAndRed(below),
                        second = GreenAndAlpha(above) + GreenAndAlpha(below);
      // Sums such as 200 + 100 fit into 16 bits. The comparison yields all ones where a sum passes
      // 255, which sets the lower byte to 255; the shift puts it where Joined looks.
      StoreGroup(to + i, Joined((first | GroupHalves(first > 255)) << 8, (second | GroupHalves(second > 255)) << 8));
    }
  });
}

void Erase(uint32_t* __restrict to, const uint32_t* __restrict pixels, int count) {
  OnAnyMachine([=]() INLINED {
    for (int i = 0; i < count; i += Pixels::group) {
      // Alpha 255 leaves a share of 1, which rounds down to 0 for each channel; alpha 0 leaves 256
      // and thus the pixel unchanged.
      StoreGroup(to + i, Times(LoadGroup(to + i), 256 - ForBoth(LoadSome(pixels + i, count - i) >> 24)));
    }
  });
}

}  // namespace engine
