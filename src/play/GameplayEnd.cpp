#include "engine/world/Tween.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/GameplayController.h"

void GameplayController::AnnounceVictory() {
  levelCleared = true;
  GameEnded(true);
}

void GameplayController::AnnounceDefeated() { GameEnded(false); }

void GameplayController::GameEnded(bool win) {
  gameEnded = true;
  if (_displayingArrow) HideAim();
  OngameEnd->Raise(win);
  const auto leave = [] {
    const auto scenes = MapGameSceneTransitioner::Instance();
    if (scenes->IsGameModeOn()) scenes->GoToMapFromGameScene();
  };
  if (MapGameSceneTransitioner::HasInstance()) Tween::Call(1, leave, gameObject);
}
