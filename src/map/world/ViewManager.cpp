/*
 * Picks the view for a level by the world it lies in.
 */
#include "map/world/ViewManager.h"

#include "config/UnlockManager.h"

COMPONENT(ViewManager, Component) { FIELDS(gameViewsLoop); }

void ViewManager::GameViewLoop::Describe(Members<GameViewLoop>& members) {
  members("name", &GameViewLoop::name);
  members("levelButton", &GameViewLoop::levelButton);
  members("bgSprite_Top", &GameViewLoop::bgSprite_Top);
  members("bgSprite_Bottom", &GameViewLoop::bgSprite_Bottom);
  members("bgMusic", &GameViewLoop::bgMusic);
}

int ViewManager::Get_GameViewIndex(int level) const {
  // Levels count from 1, so level WORLD_SIZE still belongs to world 0. With 3 views, world 4 takes
  // view 1.
  const int world = (level - 1) / UnlockManager::WORLD_SIZE;
  return gameViewsLoop.empty() ? world : world % gameViewsLoop.Count();
}
