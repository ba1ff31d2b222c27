/*
 * Turns 32-bit draws into shares, ranges and identities. Draw serves the numeric calls and prefers
 * shares queued by Next to the generator, while Guid has a generator of its own, so identities do
 * not shift the other results. All of it shares one Source, which has no lock.
 */
#include "engine/base/Random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <random>

#include "engine/base/ProcessState.h"

namespace {

struct Source {
  Source() {
    std::random_device device;
    std::array<uint32_t, 16> noise;  // enough for identities that no other player has
    std::generate(noise.begin(), noise.end(), std::ref(device));
    std::seed_seq seed(noise.begin(), noise.end());
    draws.seed(seed);
    identities.seed(seed);
  }

  std::mt19937 draws;
  std::mt19937 identities;
  std::deque<double> next;
};

Static<Source> source;

uint32_t Draw() {
  if (source->next.empty()) return source->draws();
  const double share = source->next.front();
  source->next.pop_front();
  // Rounding up keeps a share on its step: 1/3 in a range of 3 gives 1, where rounding down would
  // give 0. A share of 1 would be 2^32 and is held at the largest draw, which gives the last
  // number of a range.
  return static_cast<uint32_t>(std::min<double>(std::ceil(std::max(share, 0.0) * 0x1p32), UINT32_MAX));
}

}  // namespace

float Random::Value() { return static_cast<float>(Draw() / static_cast<double>(UINT32_MAX)); }

float Random::Range(float lowest, float highest) {
  const double share = Draw() / static_cast<double>(UINT32_MAX);
  return static_cast<float>(lowest * (1 - share) + highest * share);
}

int Random::Range(int first, int end) {
  // Drawn before the empty range is ruled out, so that such a call uses up a draw as well.
  const uint64_t draw = Draw();
  if (end <= first) return first;
  // Counted in 64 bits, since end - first can exceed an int. The product of two 32-bit numbers
  // fits too.
  const uint64_t count = static_cast<uint64_t>(int64_t{end} - first);
  return static_cast<int>(first + static_cast<int64_t>(draw * count >> 32));
}

std::string Random::Guid() {
  std::string text = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";  // 4 and y say that the rest was drawn
  for (char& sign : text) {
    const uint32_t digit = source->identities() >> 28;
    if (sign == 'x') sign = "0123456789abcdef"[digit];
    if (sign == 'y') sign = "89ab"[digit & 3];
  }
  return text;
}

void Random::Seed(uint32_t seed) {
  // Shares still queued by Next stay and come before the seeded draws.
  source->draws.seed(seed);
  source->identities.seed(~seed);
}

void Random::Next(std::vector<double> shares) { source->next.assign(shares.begin(), shares.end()); }
