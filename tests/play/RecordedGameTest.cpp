/*
 * Plays levels with random shots, then replays each recording and expects the same standing at the
 * end.
 */
#include <gtest/gtest.h>

#include <random>

#include "PlayedLevel.h"

namespace {

// Somebody who shoots anywhere, sometimes too early.
void PlayAnyhow(PlayedLevel& game, uint32_t hand) {
  std::mt19937 chance(hand);
  // The braces in the call below fix the order of the draws: x before y.
  const auto between = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(chance); };
  for (int i = 0; i < 15 && !game.Controller().gameEnded; i++) {
    game.TapAt({between(-2.2f, 2.2f), between(-1.5f, 3)});
    game.Run(between(0.3f, 1.5f));
  }
  game.Run(3);
}

}  // namespace

TEST(RecordedGameTest, TheSameLevelSeedAndShotsEndTheSame) {
  for (const int level : {1, 11, 17, 30}) {
    PlayedLevel::Recording recording;
    std::string standing;
    {
      // Lives in a block of its own, so this game is gone before the replay starts another.
      PlayedLevel game(level, 100 + level);
      PlayAnyhow(game, static_cast<uint32_t>(level));
      standing = game.Standing();
      recording = game.Recorded();
    }
    EXPECT_EQ(PlayedLevel(recording).Standing(), standing) << recording.ToJson();
  }
}
