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
  if (!MapGameSceneTransitioner::HasInstance()) return;
  Tween::Call(
      1, [] { MapGameSceneTransitioner::Instance()->GoToMapFromGameScene(); }, gameObject);
}
