#pragma once

// The special bubbles that the game introduces one by one.
enum class BubbleType {
  THUNDERBALL,
  BLACK_STONE,
  FROST_BUBBLE,
  STAR_BUBBLE,
  SKELETON_BUBBLE,
  STONE_BUBBLE,
  MUSHROOM,
  SMILEY_BUBBLE,
  SPIDER_BUBBLE,
  HORIZONTAL_SCROLLER,
  SIXWHEEL,
  BIGBIRD,
  ROCKETBUBBLE,
  METEORBUBBLE
};
