/*
 * Plays one tile animation over the whole board as a wave. Each coroutine hands Wave a tile method
 * and a pause; Wave starts that method on all tiles of a row at once and waits before the next
 * row.
 */
#include "events/island/CupidIslandAnimations.h"

#include "events/island/CupidIslandBoardTile.h"

using IslandTile = CupidIslandBoardTile;

void CupidTile::Describe(Members<CupidTile>& members) { members("tiles", &CupidTile::tiles); }

COMPONENT(CupidIslandAnimations, Component) { FIELDS(boardTiles); }

Task<> CupidIslandAnimations::PlayEntryAnimation() { return Wave(&IslandTile::EntryAnimation, 0.2f); }
Task<> CupidIslandAnimations::CardRevealAnimation() { return Wave(&IslandTile::RevelCardsWithWait, 0.08f); }
Task<> CupidIslandAnimations::CardHideAnimation() { return Wave(&IslandTile::HideCards, 0.08f, true); }
Task<> CupidIslandAnimations::TransitionToPremium() { return Wave(&IslandTile::TransitionToPremium, 0.1f); }
Task<> CupidIslandAnimations::PlayIdleAnimation() { return Wave(&IslandTile::PlayIdleAnimation, 0.1f); }

void CupidIslandAnimations::PlayStaticAnimation() {
  for (const CupidTile& row : boardTiles) {
    for (const auto& tile : row.tiles) tile->StaticAnimation();
  }
}

Task<> CupidIslandAnimations::Wave(void (IslandTile::*play)(), float pause, bool backwards) {
  const size_t rows = boardTiles.size();
  for (size_t i = 0; i < rows; i++) {
    // Backwards, four rows are visited as 3, 2, 1, 0. The pause follows the last row too, but
    // nothing waits for the clips, which may outlast the task.
    for (const auto& tile : boardTiles[backwards ? rows - 1 - i : i].tiles) ((*tile).*play)();
    co_await Seconds(pause);
  }
}
