#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

// How music is packed, at little more than four bits a sample. It stays so in memory and is unpacked block by block
// while it plays.
//
// Each sample is foretold from the two before it, and a number from -8 to 7 says how many steps it is off. A group of
// samples shares the way of foretelling and the size of the step. Each block can be unpacked by itself.
namespace engine::packed {

constexpr char mark[] = "BLSMUSIC";  // then rate, channels and frames, four bytes each, then the blocks
constexpr size_t markSize = sizeof(mark) - 1, headSize = markSize + 12;
constexpr size_t groupFrames = 32, blockFrames = 8 * groupFrames;
// Of one channel: the way and the step in one byte, then two samples a byte. A block begins with the two samples
// before.
constexpr size_t groupSize = 1 + groupFrames / 2, blockSize = 4 + blockFrames / groupFrames * groupSize;

// Shares of the last sample and of the one before it, in 256ths.
constexpr std::array<std::array<int, 2>, 16> ways{{{0, 0},
                                                   {240, 0},
                                                   {384, -160},
                                                   {432, -200},
                                                   {460, -208},
                                                   {392, -220},
                                                   {470, -232},
                                                   {488, -236},
                                                   {496, -242},
                                                   {502, -248},
                                                   {507, -252},
                                                   {300, -230},
                                                   {450, -245},
                                                   {200, -200},
                                                   {510, -254},
                                                   {350, -128}}};

struct History {
  int last = 0, older = 0;

  int Next(const std::array<int, 2>& way, int steps, int shift) {
    const int foretold = (way[0] * last + way[1] * older + 128) >> 8;
    older = last;
    return last = std::clamp(foretold + steps * (1 << shift), -32768, 32767);
  }
};

}  // namespace engine::packed
