#include "characters/AnimalWalk.h"
#include "engine/world/Tween.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/GameSceneController.h"
#include "play/GameplayController.h"
#include "play/TextEffects.h"

namespace {

void GoToMap() {
  if (!MapGameSceneTransitioner::HasInstance()) return;
  const auto scenes = MapGameSceneTransitioner::Instance();
  if (scenes->IsGameModeOn()) scenes->GoToMapFromGameScene();
}

}  // namespace

void GameplayController::AnnounceVictory() {
  levelCleared = true;
  GameEnded(true);
  if (textEffects) textEffects->Win(&GoToMap);
}

void GameplayController::AnnounceDefeated() {
  GameEnded(false);
  if (textEffects) textEffects->GameOver(&GoToMap);
}

void GameplayController::GameEnded(bool win) {
  gameEnded = true;
  if (_displayingArrow) HideAim();
  if (gameSceneController) gameSceneController->EnableBottomPanel(false);
  if (animalWalk) animalWalk->GameOver();
  OngameEnd->Raise(win);
}
