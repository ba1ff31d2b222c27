/*
 * Turns level numbers into worlds, loads a world's scene, moves the world under this object and
 * answers questions about what is loaded. Requests run as tasks that share worlds and
 * loadingWorlds: the second lets a later request for the same world wait for the first instead of
 * loading it twice. Callers get their result through a callback, which is not called when the
 * scene yields no world.
 */
#include "map/world/MapWorldManager.h"

#include "config/UnlockManager.h"
#include "core/loading/QivSceneManager.h"
#include "engine/culture/Culture.h"
#include "map/levels/LevelPortal.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorld.h"

COMPONENT(MapWorldManager, Component) {}

int MapWorldManager::GetWorldIdFromLevel(int level) {
  // Levels 1 to 15 give world 1, and 16 gives world 2. The result is also stored, so even a mere
  // question such as IsLevelLoaded changes which world GetThiefSafePosition looks in.
  return currentWorld = (level - 1) / UnlockManager::WORLD_SIZE + 1;
}

std::string MapWorldManager::GetSceneNameFromWorld(int world) {
  // Scenes repeat while world numbers go on: with 15 unique worlds, world 16 uses MapWorld001
  // again.
  return Culture::Free().Format("MapWorld{0:000}", (world - 1) % UnlockManager::UNIQUE_WORLDS + 1);
}

Ref<MapWorld> MapWorldManager::GetWorldFromId(int worldId) const {
  if (const auto* world = worlds.Find(worldId)) return *world;
  QivLog::Error("Returning null world:" + std::to_string(worldId));
  return nullptr;
}

// --- loading

// A load goes on while a level hides the map, so that nobody waits for a world that never comes.
void MapWorldManager::GetWorldAsync(int world, const OnWorld& onWorldLoaded) {
  StartOwnedTask(LoadWorldCor(world, onWorldLoaded));
}

void MapWorldManager::GetLoveTaleWorldAsync(const OnWorld& onWorldLoaded) {
  StartOwnedTask(LoadLoveTaleWorldCor(onWorldLoaded));
}

void MapWorldManager::GetLevelAsync(int level, const OnLevel& onLoaded) {
  const int world = GetWorldIdFromLevel(level);
  // Here the callback runs before this method returns, so callers must be ready for it at once.
  if (IsWorldLoaded(world)) return onLoaded(GetWorldFromId(world)->GetLevel(level));
  GetWorldAsync(world, [level, onLoaded](const Ref<MapWorld>& loaded) { onLoaded(loaded->GetLevel(level)); });
}

// One world of the map is held at a time. The old one sleeps while the new one comes, because both have parts of which
// there can be only one.
Task<> MapWorldManager::LoadWorldCor(int worldId, OnWorld onWorldLoaded) {
  co_await Until([this, worldId] { return !loadingWorlds.Contains(worldId); });
  if (!IsWorldLoaded(worldId)) {
    const Ref<MapWorld> old = currentActiveWorld;
    if (old) old->gameObject->SetActive(false);
    co_await Load(worldId, GetSceneNameFromWorld(worldId));
    const auto* loaded = worlds.Find(worldId);
    if (!loaded) {
      QivLog::Error("Cannot find map world in newly spawned scene");
      // A failed load brings the old world back; it is still in worlds and still the active one,
      // as neither has been changed yet.
      if (old) old->gameObject->SetActive(true);
      co_return;
    }
    currentActiveWorld = *loaded;
    // The old world leaves the dictionary before it is destroyed, so that no lookup can hand it
    // out afterwards.
    worlds = {{worldId, currentActiveWorld}};
    if (old) old->gameObject->Destroy();
  }
  onWorldLoaded(GetWorldFromId(worldId));
}

Task<> MapWorldManager::LoadLoveTaleWorldCor(OnWorld onWorldLoaded) {
  co_await Until([this] { return !loadingWorlds.Contains(loveTaleLevelID); });
  if (!IsWorldLoaded(loveTaleLevelID)) co_await Load(loveTaleLevelID, LOVETALE);
  if (IsWorldLoaded(loveTaleLevelID)) onWorldLoaded(GetWorldFromId(loveTaleLevelID));
}

Task<> MapWorldManager::Load(int worldId, std::string scene) {
  loadingWorlds.push_back(worldId);
  co_await QivSceneManager::LoadSceneAsyncAdditive(scene);
  co_await NextFrame();
  // The world is entered before its loading mark is removed, because those who wait for the mark
  // look for the world next. The scene is unloaded last, when TakeOver has already moved the world
  // out of it.
  if (const Ref<MapWorld> world = TakeOver(worldId, scene)) worlds.Set(worldId, world);
  loadingWorlds.Remove(worldId);
  Scenes::Unload(scene);
}

void MapWorldManager::UnloadScene(int worldID) {
  loadingWorlds.Remove(worldID);
  QivLog::Info("Scene Name : " + GetSceneNameFromWorld(worldID));
}

// The world moves from its own scene into the map's.
Ref<MapWorld> MapWorldManager::TakeOver(int worldId, const std::string& scene) {
  const Scene* loaded = Scenes::Find(scene);
  if (!loaded) return nullptr;
  for (const GameObject* root : loaded->Roots()) {
    // Inactive objects are searched too, so a world that is saved switched off is found.
    if (const auto world = root->GetBelow<MapWorld>(Search::InactiveToo)) {
      world->SetWorldId(worldId, gameObject);
      return world;
    }
  }
  return nullptr;
}

// --- questions about what is there

Ref<SelectLevel> MapWorldManager::GetLevelButton(int level) {
  const auto* world = worlds.Find(GetWorldIdFromLevel(level));
  return world ? (*world)->GetLevel(level) : nullptr;
}

Ref<LevelPortal> MapWorldManager::GetLevelPortal(int level) {
  const auto* world = worlds.Find(GetWorldIdFromLevel(level));
  return world ? (*world)->levelPortal : nullptr;
}

Ref<GameObject> MapWorldManager::SelectLevelThatIsOnMap(int level) {
  const auto button = GetLevelButton(level);
  isTargetLevelOnMap = static_cast<bool>(button);
  if (button) return button->gameObject;
  // Rounds down to the last level of the world before: 37 gives 30, which lies in world 2, whose
  // portal leads on to world 3.
  const auto portal = GetLevelPortal(level - level % UnlockManager::WORLD_SIZE);
  return portal ? portal->gameObject : nullptr;
}

Ref<GameObject> MapWorldManager::GetThiefSafePosition() const {
  const auto* world = worlds.Find(currentWorld);
  return world ? (*world)->thiefSafePosition : nullptr;
}

void MapWorldManager::RefreshMapWorlds() {
  for (const auto& [id, world] : worlds) world->RefreshWorld();
}
