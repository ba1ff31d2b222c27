/*
 * Packs sound into four-bit steps, each correcting a value foretold from the two before it. Pack
 * walks through blocks, sides and groups, Closest chooses a way of foretelling and a step size for
 * each group, and Try measures the error of one choice. The history handed from group to group
 * holds the values as they come out after packing, so errors don't pile up.
 */
#include "sound/Pack.h"

#include <cmath>
#include <limits>
#include <span>

#include "engine/sound/PackedMusic.h"

namespace sound {

namespace {

namespace packed = engine::packed;

void Add(std::string& to, size_t value, int bytes) {
  for (int i = 0; i < bytes; i++) to += static_cast<char>(value >> (8 * i));
}

struct Group {
  double error = std::numeric_limits<double>::infinity();
  std::array<int, packed::groupFrames> steps{};
  packed::History after;
  size_t head = 0;
};

// Follows the samples as closely as one way and one size of steps allow. Gives up once it is worse than the best.
void Try(std::span<const int> samples, const packed::History& before, size_t way, int shift, Group& best) {
  Group group{0, {}, before, way << 4 | static_cast<size_t>(shift)};
  const int half = (1 << shift) / 2;
  for (size_t i = 0; i < samples.size(); i++) {
    packed::History foretold = group.after;
    const int off = samples[i] - foretold.Next(packed::ways[way], 0, 0);
    // Adding half a step rounds to the nearest: at shift 4 an offset of 40 gives (40 + 8) >> 4 =
    // 3. What the clamp cuts off counts as error below.
    group.steps[i] = std::clamp((off + half) >> shift, -8, 7);
    const double missed = samples[i] - group.after.Next(packed::ways[way], group.steps[i], shift);
    group.error += missed * missed;
    if (group.error >= best.error) return;
  }
  best = group;
}

Group Closest(std::span<const int> samples, const packed::History& before) {
  Group best;
  for (size_t way = 0; way < packed::ways.size(); way++) {
    packed::History exact = before;
    int most = 0;
    for (const int sample : samples) {
      packed::History foretold = exact;
      most = std::max(most, std::abs(sample - foretold.Next(packed::ways[way], 0, 0)));
      exact = {sample, exact.last};
    }
    // Finds the smallest shift whose range covers the largest miss: 100 needs 4, since 8 << 3 is
    // only 64.
    int shift = 0;
    while (shift < 13 && (8 << shift) <= most) shift++;
    Try(samples, before, way, shift, best);
    // Finer steps clamp the largest misses but can still give the smaller sum of errors.
    if (shift > 0) Try(samples, before, way, shift - 1, best);
  }
  return best;
}

}  // namespace

std::string Pack(const Stereo& sound) {
  const bool isMono = sound.left == sound.right;
  const size_t frames = sound.left.size(), blocks = (frames + packed::blockFrames - 1) / packed::blockFrames;
  std::string file = packed::mark;
  Add(file, static_cast<size_t>(sound.rate), 4);
  Add(file, isMono ? 1 : 2, 4);
  Add(file, frames, 4);
  std::array<packed::History, 2> histories;
  for (size_t block = 0; block < blocks; block++) {
    for (size_t side = 0; side < (isMono ? 1 : 2); side++) {
      const std::vector<float>& channel = side == 0 ? sound.left : sound.right;
      // Beyond its end a loop goes on at the beginning.
      const auto at = [&](size_t i) { return static_cast<int>(std::lround(channel[i % frames] * 32767)); };
      packed::History& history = histories[side];
      // The first values are foretold from the end of the sound, where a loop comes from.
      if (block == 0) history = {at(frames - 1), at(frames - 2)};
      Add(file, static_cast<size_t>(history.last), 2);
      Add(file, static_cast<size_t>(history.older), 2);
      for (size_t begin = block * packed::blockFrames; begin < (block + 1) * packed::blockFrames;
           begin += packed::groupFrames) {
        std::array<int, packed::groupFrames> samples;
        for (size_t i = 0; i < samples.size(); i++) samples[i] = at(begin + i);
        const Group group = Closest(samples, history);
        history = group.after;
        Add(file, group.head, 1);
        for (size_t i = 0; i < samples.size(); i += 2) {
          // Steps are stored as 0 to 15, the earlier one in the upper half: 3 and -2 become 11 and
          // 6, together 182.
          Add(file, static_cast<size_t>((group.steps[i] + 8) << 4 | (group.steps[i + 1] + 8)), 1);
        }
      }
    }
  }
  return file;
}

}  // namespace sound
