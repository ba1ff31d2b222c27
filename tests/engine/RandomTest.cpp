/*
 * Feeds the random source fixed draws or a seed and checks which numbers and identities come out
 * of it.
 */
#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <set>

namespace {

TEST(RandomTest, ReachesBothEndsAndNothingBeyond) {
  Random::Next({0, 1, 0, 1, 0, 1, 0.5, 0.7});
  EXPECT_EQ(Random::Value(), 0);
  EXPECT_EQ(Random::Value(), 1);
  EXPECT_EQ(Random::Range(-2.5f, 7.1f), -2.5f);
  EXPECT_EQ(Random::Range(-2.5f, 7.1f), 7.1f);
  EXPECT_EQ(Random::Range(-3, 3), -3);
  // Whole numbers leave out the upper end: a draw of 1 between -3 and 3 gives 2.
  EXPECT_EQ(Random::Range(-3, 3), 2);
  EXPECT_EQ(Random::Range(0, 4), 2);
  EXPECT_EQ(Random::Range(0, 10), 7);
  EXPECT_EQ(Random::Range(0, 0), 0);
  std::set<int> seen;
  for (int i = 0; i < 1000; i++) seen.insert(Random::Range(INT32_MIN, INT32_MAX) % 10);
  // Remainders run from -9 to 9, so 19 of them need both signs.
  EXPECT_EQ(seen.size(), 19u);
}

TEST(RandomTest, ASeedRepeatsTheGame) {
  const auto play = [](bool names) {
    Random::Seed(5);
    std::string story;
    for (int i = 0; i < 20; i++) {
      // Identities must not use up draws, or the numbers after them would shift.
      if (names) Random::Guid();
      story += std::to_string(Random::Range(0, 100)) + " ";
    }
    return story;
  };
  EXPECT_EQ(play(false), play(true));
  Random::Seed(5);
  const std::string identity = Random::Guid();
  EXPECT_EQ(identity.size(), 36u);
  EXPECT_NE(Random::Guid(), identity);
  Random::Seed(5);
  EXPECT_EQ(Random::Guid(), identity);
}

}  // namespace
