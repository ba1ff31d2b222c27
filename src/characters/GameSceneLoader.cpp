/*
 * Shows four groups of objects only while a level is on, and keeps a record per level of bird hits
 * in the preferences. A loaded scene and a switch without loading both lead to Refresh, which
 * hides the groups at once and lets SetPosition decide 0.2 seconds later whether they come back.
 */
#include "characters/GameSceneLoader.h"

#include "config/GlobalData.h"
#include "core/Constants.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/world/Tween.h"
#include "map/MapGameSceneTransitioner.h"

COMPONENT(GameSceneLoader, Component) { FIELDS(birds, animals, flyPath, walkPath, mapLoaders, gameLoaders); }

void GameSceneLoader::OnCreated() {
  QivSingletonSafe::OnCreated();
  SetActive(false);
  Scenes::Loaded->AddOnce(this, &GameSceneLoader::OnSceneLoaded);
  // A level is entered without loading a scene.
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &GameSceneLoader::OnSceneSwitched);
}

void GameSceneLoader::OnStarted() {
  if (Preferences::Has(PP_BIRD_HIT_KEY)) {
    ReadBirdHit();
  } else {
    // On the first run an empty record is written, so that the key exists from then on.
    birdHit.Clear();
    SaveBirdHit();
  }
}

void GameSceneLoader::OnDestroyed() {
  Scenes::Loaded->Remove(this, &GameSceneLoader::OnSceneLoaded);
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &GameSceneLoader::OnSceneSwitched);
}

// --- where the bird was hit

void GameSceneLoader::ReadBirdHit() {
  if (!Preferences::Has(PP_BIRD_HIT_KEY)) return;
  birdHit = QivJsonConvert::DeserializeObject<Dictionary<int, bool>>(Preferences::GetText(PP_BIRD_HIT_KEY));
}

void GameSceneLoader::SaveBirdHit() const {
  Preferences::SetText(PP_BIRD_HIT_KEY, QivJsonConvert::SerializeObject(birdHit));
}

void GameSceneLoader::BirdHit(int level) {
  // Saved with every hit, so nothing is lost if the game ends abruptly. A second hit in the same
  // level changes nothing.
  birdHit.Set(level, true);
  SaveBirdHit();
}

void GameSceneLoader::BirdHit() { BirdHit(GlobalData::Level); }

// --- what shows where

void GameSceneLoader::Refresh() {
  // Two notices in quick succession leave one pending call, timed from the later one.
  if (tween) Tween::Cancel(*tween);
  SetActive(false);
  tween = Tween::Call(0.2f, {this, &GameSceneLoader::SetPosition}, gameObject).Id();
  for (const auto& object : mapLoaders) object->SetActive(Constants::Levels::IsMap());
  for (const auto& object : gameLoaders) object->SetActive(Constants::Levels::IsGame());
}

void GameSceneLoader::SetPosition() {
  // Asked again after the wait, since Refresh hides the groups without knowing what comes next.
  const bool isGame = Constants::Levels::IsGame();
  if (isGame) gameObject->SetPosition({});
  SetActive(isGame);
}

void GameSceneLoader::SetActive(bool show) {
  for (const auto* group : {&birds, &animals, &flyPath, &walkPath}) {
    for (const auto& object : *group) {
      if (object) object->SetActive(show);
    }
  }
}
