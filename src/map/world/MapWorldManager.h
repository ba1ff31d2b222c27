#pragma once

#include "core/QivSingleton.h"

class LevelPortal;
class MapWorld;
class SelectLevel;

// Loads the worlds of the map, one at a time. 15 scenes serve all worlds in turn. Nothing in the game calls UnloadScene
// or SelectLevelThatIsOnMap yet.
class MapWorldManager : public QivSingletonScene<MapWorldManager> {
 public:
  static void Describe(Members<MapWorldManager>& members);
  static constexpr float WORLD_Y_SIZE = 43.16528f;
  static constexpr const char* LOVETALE = "LoveTale";
  static constexpr int loveTaleLevelID = 20;  // the world of the story map

  using OnWorld = Action<Ref<MapWorld>>;
  using OnLevel = Action<Ref<SelectLevel>>;

  Dictionary<int, Ref<MapWorld>> worlds;  // the story's may stand beside the map's

  int GetWorldIdFromLevel(int level);
  static std::string GetSceneNameFromWorld(int world);
  bool IsWorldLoaded(int worldId) const { return worlds.Contains(worldId); }
  bool IsLevelLoaded(int level) { return IsWorldLoaded(GetWorldIdFromLevel(level)); }
  Ref<MapWorld> GetWorldFromId(int worldId) const;
  // The map's world that was loaded last.
  Ref<MapWorld> CurrentWorld() const { return currentActiveWorld; }

  void GetWorldAsync(int world, const OnWorld& onWorldLoaded);
  void GetLevelAsync(int level, const OnLevel& onLoaded);  // at once when its world is there
  void GetLoveTaleWorldAsync(const OnWorld& onWorldLoaded);
  // Forgets that the world is being loaded; its scene stays as it is.
  void UnloadScene(int worldID);

  // None while the level's world is not there.
  Ref<SelectLevel> GetLevel(int level) { return GetLevelButton(level); }
  Ref<SelectLevel> GetLevelButton(int level);
  Ref<LevelPortal> GetLevelPortal(int level);
  // Where to look for a level: at its button, else at the portal of the world that leads there.
  Ref<GameObject> SelectLevelThatIsOnMap(int level);
  bool IsTagetLevelFoundOnMap() const { return isTargetLevelOnMap; }
  Ref<GameObject> GetThiefSafePosition() const;
  void RefreshMapWorlds();

 private:
  Task<> LoadWorldCor(int worldId, OnWorld onWorldLoaded);
  Task<> LoadLoveTaleWorldCor(OnWorld onWorldLoaded);
  // Awaits what is under way for that world, then loads it unless it is there.
  Task<> Load(int worldId, std::string scene);
  Ref<MapWorld> TakeOver(int worldId, const std::string& scene);

  List<int> loadingWorlds;
  Ref<MapWorld> currentActiveWorld;
  int currentWorld = 0;  // of the level that was asked about last
  bool isTargetLevelOnMap = false;
};
