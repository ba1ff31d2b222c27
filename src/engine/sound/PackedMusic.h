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

// Shares of the last sample and of the one before it, in 256ths: those that suit the game's tunes best.
constexpr std::array<std::array<int, 2>, 8> ways{
    {{152, 95}, {273, -17}, {416, -162}, {477, -229}, {495, -242}, {502, -253}, {511, -256}, {512, -259}}};

struct History {
  int last = 0, older = 0;

  int Next(const std::array<int, 2>& way, int steps, int shift) {
    const int foretold = (way[0] * last + way[1] * older + 128) >> 8;
    older = last;
    return last = std::clamp(foretold + steps * (1 << shift), -32768, 32767);
  }
};

}  // namespace engine::packed
