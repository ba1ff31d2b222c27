/*
 * Plays levels of several kinds with random shots until they end. The first test looks for
 * exceptions in the log and a result that fits the board; the second keeps the shots from running
 * out, so the win dialog must come.
 */
#include <gtest/gtest.h>

#include <random>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "engine/base/Log.h"

// Somebody shoots anywhere, now and then a boost, until the level is won or lost.
TEST(WholeLevelTest, EachKindOfLevelComesToItsEndWithoutAFailure) {
  const int boosts[] = {BubbleIds::MAGIC, BubbleIds::BOMB, BubbleIds::FIREBALL, BubbleIds::SNAKE};
  for (const int number : {5, 11, 12, 13, 14, 16}) {
    PlayedLevel game(number);
    const GameplayController& level = game.Controller();
    std::mt19937 chance(static_cast<uint32_t>(number));
    // Drops what loading wrote, so that only lines from the play itself are judged.
    Log::Clear();
    for (int shot = 0; shot < 80 && !level.gameEnded; shot++) {
      // Every sixth shot is a boost, each kind in turn: shot 5 is MAGIC, 11 BOMB, 17 FIREBALL, 23
      // SNAKE and 29 MAGIC again.
      const int boost = boosts[shot / 6 % 4];
      if (level._loadedBubble && shot % 6 == 5) level._loadedBubble->SetBubbleColor(boost, false, true);
      // Gives x from -2.2 to 2.19 and y from 0 to 1.99.
      game.TapAt({static_cast<float>(chance() % 440) / 100 - 2.2f, static_cast<float>(chance() % 200) / 100});
      game.Run(1.1);
    }
    EXPECT_TRUE(level.gameEnded) << number;
    game.Run(3);
    // Cleared must mean exactly that a board exists and is empty.
    EXPECT_EQ(level.levelCleared, level._bubbleBoard && level._bubbleBoard->getBubbleList()->empty()) << number;
    for (const Log::Line& line : Log::Lines()) {
      EXPECT_NE(line.kind, LogKind::Exception) << number << ": " << line.text;
    }
  }
}

TEST(WholeLevelTest, EachKindOfLevelCanBeWon) {
  for (const int number : {5, 10, 11, 12, 13, 14, 15}) {
    PlayedLevel game(number);
    GameplayController& level = game.Controller();
    std::mt19937 chance(static_cast<uint32_t>(number));
    for (int shot = 0; shot < 100 && !level.gameEnded; shot++) {
      // Filled up before each shot, so the level cannot be lost for want of shots.
      level.remainBubbleShoot = 10;
      if (level._loadedBubble && shot % 2 == 1) level._loadedBubble->SetBubbleColor(BubbleIds::FIREBALL, false, true);
      game.TapAt({static_cast<float>(chance() % 440) / 100 - 2.2f, static_cast<float>(chance() % 200) / 100});
      game.Run(1.1);
    }
    EXPECT_NO_THROW(game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); })) << number;
  }
}
