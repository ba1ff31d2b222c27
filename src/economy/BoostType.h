#pragma once

// What helps the player. The numbers are stored, and some names are misspelt in what is stored, too.
enum class BoostType {
  None,
  Arrow,
  DoubleScore,
  ThreeBubbles,
  PlusBalls,
  Splash,
  ThunderBubble,
  Bomb = 11,
  Magic,
  PeekUp,
  Fireball,
  Snake,
  ThreeBomber,
  Freeze,
  Parachute,
  SuperBomb,
  Sheild,
  DoubleCollectiable,
  BigBomb_Board,
  Bomb_Board,
  Infinite_Splash,
  Infinite_ThunderBubble,
  Infinite_DoubleScore,
  Infinite_Arrow,
  Infinite_Plus_Three_Bubbles,
  Infinite_Plus_Five_Bubbles,
  inifiniteLife
};
