#pragma once

#include <algorithm>

enum class BoostType;

// The kinds of bubble that are more than a colour. 1 to 7 are the colours.
struct BubbleIds {
  static constexpr int IRON = 13;
  static constexpr int THUNDER = 14;
  static constexpr int STONE = 15;
  static constexpr int THUNDER_VERTICAL = 16;
  static constexpr int MUSHROOM = 17;
  static constexpr int ANY_COLOR = 18;  // in level files: one of the colours that hang there
  static constexpr int MAGIC = 19;
  static constexpr int BOMB = 20;
  static constexpr int ROWBOMB = 21;
  static constexpr int PARACHUTEBOMB = 22;
  static constexpr int FIREBALL = 23;
  static constexpr int SNAKE = 24;
  static constexpr int COLORBOMB = 25;
  static constexpr int SUPERBOMB = 26;
  static constexpr int BIGBOMB = 27;
  static constexpr int SIX_BUBBLE_WHEEL = 28;
  static constexpr int CIRCULAR_LEVEL_CENTER = 29;
  static constexpr int CHANGING = 30;
  static constexpr int HORIZONTAL_SCROLLER = 40;
  static constexpr int ROCKET_BUBBLE = 43;
  static constexpr int METEOR_BUBBLE = 44;
  static constexpr int SPIDER = 50;
  static constexpr int BIG_BIRD_BUBBLE_PARENT = 61;
  static constexpr int BIG_BIRD_BUBBLE_CHILD = 62;
  static constexpr int BURGER = 70;
  static constexpr int FRUIT_BURGER = 71;

  // The bubble that a boost puts into the launcher, or -1.
  static int GetBoostBubbleId(BoostType boostType);

  static constexpr bool IsColor(int id) { return id >= 1 && id <= 7; }
};

// What a coloured bubble carries besides its colour. Wheels, changing bubbles, scrollers and spiders carry their kind.
struct BubbleSpecialIds {
  static constexpr int GOAL_ITEM = 1;
  static constexpr int PLUS_SHOT = 2;
  static constexpr int MINUS_SHOT = 3;
  static constexpr int FROZEN = 4;
  static constexpr int HEART = 5;
  static constexpr int KEY = 7;
  static constexpr int COIN = 8;
  static constexpr int BONUS_COIN = 11;
  static constexpr int REWARD = 12;
  static constexpr int BONUS_TIMER = 13;
};

template <int count>
constexpr bool IsAmong(const int (&ids)[count], int id) {
  return std::find(ids, ids + count, id) != ids + count;
}
