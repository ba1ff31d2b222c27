#pragma once

#include "engine/world/Component.h"

class CupidIslandBoardTile;

// A row of the board.
struct CupidTile {
  static void Describe(Members<CupidTile>& members);

  List<Ref<CupidIslandBoardTile>> tiles;
};

// Waves that run over the board, row by row. Nothing in the game calls PlayStaticAnimation yet.
class CupidIslandAnimations : public Component {
 public:
  static void Describe(Members<CupidIslandAnimations>& members);

  List<CupidTile> boardTiles;

  Task<> PlayEntryAnimation();
  Task<> CardRevealAnimation();
  Task<> CardHideAnimation();
  Task<> TransitionToPremium();
  Task<> PlayIdleAnimation();
  void PlayStaticAnimation();

 private:
  Task<> Wave(void (CupidIslandBoardTile::*play)(), float pause, bool backwards = false);
};
