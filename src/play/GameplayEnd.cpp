/*
 * Ends a level as won or lost: GameEnded stops aiming and bottom panel input and tells the
 * listeners, then the closing text receives GoToMap as its callback.
 */
#include "characters/AnimalWalk.h"
#include "characters/GameplayAnimReporter.h"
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
  // Set before GameEnded, so that listeners of OngameEnd already find the level cleared.
  levelCleared = true;
  GameEnded(true);
  GameplayAnimReporter::Instance()->Win();
  if (textEffects) textEffects->Win(&GoToMap);
}

void GameplayController::AnnounceDefeated() {
  GameEnded(false);
  GameplayAnimReporter::Instance()->Lose();
  if (textEffects) textEffects->GameOver(&GoToMap);
}

void GameplayController::GameEnded(bool win) {
  gameEnded = true;
  if (_displayingArrow) HideAim();
  if (gameSceneController) gameSceneController->EnableBottomPanel(false);
  if (animalWalk) animalWalk->GameOver();
  OngameEnd->Raise(win);
}
