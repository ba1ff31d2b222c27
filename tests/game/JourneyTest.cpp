/*
 * Plays long stretches through a simulated player and then looks at progress, belongings and the
 * log. Random choices come from generators with fixed seeds, so a failing run can be repeated.
 */
#include <gtest/gtest.h>

#include <random>

#include "Player.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/base/Log.h"
#include "engine/world/Time.h"
#include "play/gameplay/LevelResult.h"

namespace {

void ExpectNoFailure() {
  for (const Log::Line& line : Log::Lines())
    EXPECT_NE(line.kind, LogKind::Exception) << line.text << "\n" << line.stack;
}

}  // namespace

TEST(JourneyTest, ANewPlayerWinsTheFirstLevelsByTheScreensAlone) {
  Player game;
  game.PlayUntil([] { return Player::IsReady() && LevelPlayerPrefs::GetMaxUnlockedLevel() == 5; }, 600);
  // Level 5 being unlocked means four wins, and each must have left its score.
  EXPECT_EQ(LevelPlayerPrefs::LevelScoreMap->Count(), 4);
  ExpectNoFailure();
}

TEST(JourneyTest, WhoeverTapsAnywhereBreaksNothing) {
  Player game;
  std::mt19937 chance(5);
  for (int i = 0; i < 400; i++) {
    game.ActWildly(chance);
    // Every fourth round also takes a sensible step, 100 of the 400, so the wild taps reach more
    // than one screen.
    if (i % 4 == 0) game.GoOn();
  }
  ExpectNoFailure();
  // RunUntil throws when its condition is not met, and the message then tells where the player got
  // stuck.
  EXPECT_NO_THROW(game.RunUntil([&] { return game.CanGoOn(); })) << game.Situation();
}

TEST(JourneyTest, NothingIsLostWhenTheProcessIsKilled) {
  Player game;
  std::mt19937 chance(3);
  for (int round = 0; round < 10; round++) {
    game.PlayUntil(&Player::IsReady, 30);
    // Between 0 and 39 seconds, so the kill comes at a different point in each round.
    const double playFor = static_cast<double>(chance() % 40);
    for (const double end = Time::Real() + playFor; Time::Real() < end;) game.GoOn();
    const std::string before = Player::Belongings();
    const int level = LevelPlayerPrefs::GetMaxUnlockedLevel(), won = LevelResult::IsKept() ? 1 : 0;
    game.KillAndRestart();
    game.PlayUntil(&Player::IsReady, 30);
    // A win that was kept but not yet booked counts after the restart: with level 3 open it must
    // then be 4.
    EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), level + won);
    // A kept win may add to the belongings, so they are compared only without one.
    if (!won) EXPECT_EQ(Player::Belongings(), before);
  }
  ExpectNoFailure();
}
