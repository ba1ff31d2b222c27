/*
 * Gives one world its range of levels and hands each button its number by its place in the list.
 * SetWorldId comes first, since the other methods count from the minLevel it sets. After that
 * InitializeLevels shows or hides the content, and the first showing also refreshes the buttons.
 */
#include "map/world/MapWorld.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivUILib.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "map/levels/LevelPortal.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"

COMPONENT(MapWorld, Component) { FIELDS(content, levels, levelPortal, worldCanvas, thiefSafePosition); }

void MapWorld::SetWorldId(int id, GameObject* parent) {
  WorldId = id;
  gameObject->SetName("World_" + std::to_string(id));
  ShowThroughMapCamera();
  // With 15 levels to a world and 15 buttons, world 3 runs from 31 to 45. The upper end follows
  // the number of buttons, so levels must be filled before this.
  minLevel = UnlockManager::WORLD_SIZE * (id - 1) + 1;
  maxLevel = minLevel + levels.Count() - 1;
  const float scale = QivUILib::LerpResolution(0.9f, 1);
  int level = minLevel;
  for (const Ref<SelectLevel>& button : levels) {
    button->SetLevel(level++);
    button->gameObject->SetLocalScale(scale);
  }
  gameObject->SetParent(parent, Keep::Local);
  gameObject->SetLocalPosition({});
  if (levelPortal) levelPortal->SetDefault();
}

void MapWorld::ShowThroughMapCamera() {
  // Called again whenever visibility is set, so a world that got its number before the map existed
  // still receives the camera.
  if (const auto map = LevelSelectController::Instance()) worldCanvas->worldCamera = map->mapScrollCamera;
}

void MapWorld::InitializeLevels(bool visible) {
  ShowThroughMapCamera();
  if (content) content->SetActive(visible);
  // Hiding leaves initialized as it is, so showing the world again does not refresh it;
  // RefreshWorld does that on demand.
  if (!visible || initialized) return;
  RefreshWorld();
  initialized = true;
}

void MapWorld::RefreshWorld() {
  int level = minLevel;
  for (const Ref<SelectLevel>& button : levels) button->RefreshLevel(level++);
}

Task<> MapWorld::InitLevelCor() {
  CheckLevelInitialized();
  for (int i = 0; i < levels.Count(); i++) {
    // The pause comes before the first button and then before every fifth one: 15 buttons take
    // three pauses.
    if (i % 5 == 0) co_await RealSeconds(0.05);
    levels[i]->SetLevel(minLevel + i);
  }
  initialized = true;
}

void MapWorld::CheckLevelInitialized() {
  if (levels.empty()) levels = gameObject->GetAllBelow<SelectLevel>(Search::InactiveToo);
  if (levels.empty() || levels.Count() + minLevel == maxLevel + 1) return;
  QivLog::Error(gameObject->Name() + " Min =" + std::to_string(minLevel) + " , Max =" + std::to_string(maxLevel) +
                " Buttons = " + std::to_string(levels.Count()));
}

Ref<SelectLevel> MapWorld::GetLevel(int number) {
  CheckLevelInitialized();
  for (const Ref<SelectLevel>& button : levels) {
    if (button->ID == number) return button;
  }
  QivLog::Error("Level [ " + std::to_string(number) + " is not initilized");
  for (const Ref<SelectLevel>& button : levels) {
    // Falls back on the object's name when no ID fits. The dot matters: without it, a search for 3
    // would also accept a name that starts with 37.
    if (button->gameObject->Name().starts_with(std::to_string(number) + ".")) return button;
  }
  QivLog::Error(gameObject->Name() + " MapWorld: Cannot find level: " + std::to_string(number));
  return nullptr;
}

bool MapWorld::IsWorth() const {
  const int unlocked = LevelSelectController::NewUnlockedLevel;
  // The level before counts too: when 16 has just been unlocked, world 2 holds it and world 1
  // holds 15, so both are worth it.
  if (unlocked >= 1) return Contains(unlocked) || Contains(unlocked - 1);
  return UnlockManager::HasInstance() && Contains(UnlockManager::MaxLevelUnlocked());
}
