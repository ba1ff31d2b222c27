/*
 * Tells which scene is showing. The map, love tale and levels share one build index, so the
 * transitioner's mode separates them; the menu and Davaduzav game need only their index.
 */
#include "core/Constants.h"

#include "engine/world/Scenes.h"
#include "map/MapGameSceneTransitioner.h"

namespace {

// Which of the three the combined scene shows.
bool IsCombinedScene(ActiveScene mode) {
  // The order matters: the instance is fetched only once it is known to exist.
  if (Scenes::Active().index != Constants::Levels::MAP || !MapGameSceneTransitioner::HasInstance()) return false;
  return MapGameSceneTransitioner::Instance()->Mode() == mode;
}

}  // namespace

bool Constants::Levels::IsMenu() { return Scenes::Active().index == MENU; }
bool Constants::Levels::IsMap() { return IsCombinedScene(ActiveScene::MAP); }
bool Constants::Levels::IsLoveTale() { return IsCombinedScene(ActiveScene::LOVETALE); }
bool Constants::Levels::IsGame() {
  return IsCombinedScene(ActiveScene::GAME) || Scenes::Active().index == DAVADUZAV_GAME;
}

std::string Constants::Levels::GetActiveSceneName() {
  return IsCombinedScene(ActiveScene::GAME) ? "Game" : Scenes::Active().name;
}
