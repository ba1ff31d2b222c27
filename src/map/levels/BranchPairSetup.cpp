/*
 * Keeps a pool of level buttons, places achievement boxes on them and finds the world that a level
 * belongs to. A button is reused only if it is inactive and has the theme of the wanted level;
 * otherwise a new one is copied and added. Boxes are stored by level, and a box waits in a task
 * until a button with that level's ID is in the pool. LevelButtonParent takes a new button from
 * the pool and fits it to its own place.
 */
#include "map/levels/BranchPairSetup.h"

#include "core/helpers/QivUILib.h"
#include "map/MapFlow.h"
#include "map/boxes/MapAchievementBox.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorld.h"
#include "ui/texts/QivText.h"

COMPONENT(BranchPairSetup, Component) { FIELDS(achievementBox, worlds); }

COMPONENT(LevelButtonParent, Component) { FIELDS(flipMe); }

void BranchPairSetup::ResetAllValue() {
  MapFlow::FinishedSetup = false;
  MapFlow::UsingLevelUp = false;
  MapFlow::IsSecondWitchAttack = false;
}

Ref<SelectLevel> BranchPairSetup::SpawnLevelButton(int id) {
  const auto& look = MapSpriteLoader::Instance()->GetLevel(id);
  const Ref<SelectLevel> button = GameObject::Copy(*look.button, gameObject)->Get<SelectLevel>();
  button->theme = look.theme;
  // In use from the start, so GetLevelButton won't hand out the same button again.
  button->IsActive = true;
  spawnedButtons.push_back(button);
  return button;
}

Ref<SelectLevel> BranchPairSetup::GetLevelButton(int id) {
  for (const auto& button : spawnedButtons) {
    if (button->IsActive || button->theme != MapSpriteLoader::Instance()->GetLevel(id).theme) continue;
    button->IsActive = true;
    return button;
  }
  return SpawnLevelButton(id);
}

Ref<SelectLevel> BranchPairSetup::FindSpawnedLevelButton(int levelId) const {
  const auto found = std::ranges::find(spawnedButtons, levelId, [](const auto& button) { return button->ID; });
  return found == spawnedButtons.end() ? nullptr : *found;
}

void BranchPairSetup::SpawnAchievmentBox(int level) {
  if (!spawnedBoxes.Find(level)) StartTask(PlaceBox(level));
}

Task<> BranchPairSetup::PlaceBox(int level) {
  co_await Until([this, level] { return static_cast<bool>(FindSpawnedLevelButton(level)); });
  // Asked again after the wait: two calls for level 15 may both wait for its button, as a box is
  // stored only once it is placed. The second one ends here.
  if (spawnedBoxes.Find(level)) co_return;
  GameObject* box = GameObject::Copy(*achievementBox, gameObject);
  box->SetPosition(FindSpawnedLevelButton(level)->gameObject->Position());
  box->SetActive(true);
  spawnedBoxes.Set(level, box->Get<MapAchievementBox>());
  box->Get<MapAchievementBox>()->Initialize(level);
}

Ref<MapWorld> BranchPairSetup::GetWorld(int number) const {
  // Numbers outside the map are moved to its nearest end, so 0 finds the world of level 1. The
  // result is null only if no listed world contains the level.
  number = std::clamp(number, 1, MapFlow::MAXLEVEL);
  for (const auto& world : worlds) {
    if (world->Contains(number)) return world;
  }
  QivLog::Error("Cannot find MapWorld for level: " + std::to_string(number));
  return nullptr;
}

Ref<SelectLevel> BranchPairSetup::GetLevel(int number) const {
  const Ref<MapWorld> world = GetWorld(number);
  return world ? world->GetLevel(number) : nullptr;
}

void LevelButtonParent::OnCreated() {
  // The same factor on all axes, between 0.85 and 1 depending on the resolution.
  const float scale = QivUILib::LerpResolution(0.85f, 1);
  gameObject->SetLocalScale({scale, scale, scale});
}

void LevelButtonParent::SetLevel(int id, bool activate) {
  ID = id;
  // Without activate only the ID is noted. A place that has its button never spawns a second one.
  if (!activate || child) return;
  child = BranchPairSetup::Instance()->SpawnLevelButton(id);
  child->gameObject->SetParent(gameObject, Keep::Local);
  child->SetLevel(id);
  if (flipMe) gameObject->SetLocalEuler({0, 180, 0});
  // Has to follow the flip: the parent's half turn would otherwise show the name from behind.
  child->MapName->gameObject->SetEuler({});  // never mirrored
}
