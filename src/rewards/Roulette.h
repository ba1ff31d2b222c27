#pragma once

// The sections of the wheel that a video turns, in their order on it.
enum class Roulette {
  GEM_FOUR_LEFT,
  GEM_FIFTY,
  GEM_THREE_RIGHT,
  GEM_FIVE_RIGHT,
  GEM_FOUR_RIGHT,
  GEM_TWO,
  GEM_THREE_LEFT,
  GEM_FIVE_LEFT
};
