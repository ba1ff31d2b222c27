/*
 * Checks packed music, holds its bytes and unpacks one block on demand. The constructor takes
 * rate, channels and frames from the head. Fill then brings the whole file, whose size has to
 * match them, and Unpack may be called once IsThere is true.
 */
#include "engine/sound/Music.h"

#include <cstring>
#include <stdexcept>

#include "engine/sound/PackedMusic.h"

namespace packed = engine::packed;

Music::Music(const std::string& head) {
  std::array<uint32_t, 3> numbers{};
  if (head.size() >= packed::headSize) std::memcpy(numbers.data(), head.data() + packed::markSize, sizeof(numbers));
  rate = static_cast<int>(numbers[0]);
  channels = static_cast<int>(numbers[1]);
  frames = numbers[2];
  if (!head.starts_with(packed::mark) || rate <= 0 || channels < 1 || channels > 2)
    throw std::runtime_error("no music");
}

void Music::Fill(std::string file) {
  // Rounded up: 300 stereo frames take 2 blocks, so the file has 20 + 2 * 2 * 140 = 580 bytes.
  const size_t blocks = (frames + packed::blockFrames - 1) / packed::blockFrames;
  if (file.size() != packed::headSize + blocks * static_cast<size_t>(channels) * packed::blockSize) {
    throw std::runtime_error("broken music");
  }
  bytes = std::move(file);
  // Set last: a thread that sees it true also sees the bytes.
  isThere = true;
}

void Music::Unpack(size_t block, std::vector<int16_t>& to) const {
  const auto sides = static_cast<size_t>(channels);
  to.resize(packed::blockFrames * sides);
  const char* next = bytes.data() + packed::headSize + block * sides * packed::blockSize;
  const auto byte = [&next] { return static_cast<uint8_t>(*next++); };
  const auto sample = [&byte] {
    const int low = byte();
    return static_cast<int16_t>(low | byte() << 8);
  };
  for (size_t side = 0; side < sides; side++) {
    // Each side has its own run of bytes and its own history; only the output is interleaved.
    packed::History history;
    history.last = sample();
    history.older = sample();
    for (size_t i = side; i < to.size();) {
      const int head = byte();
      // A head of 0x35 means way 3 and steps of 1 << 5 = 32, so a following 10 is 10 - 8 = 2
      // steps, 64 above what was foretold.
      const auto& way = packed::ways[static_cast<size_t>(head >> 4) % packed::ways.size()];
      for (size_t pair = 0; pair < packed::groupFrames / 2; pair++) {
        const int both = byte();
        for (const int steps : {both >> 4, both & 15}) {
          to[i] = static_cast<int16_t>(history.Next(way, steps - 8, head & 15));
          i += sides;
        }
      }
    }
  }
}
