#pragma once

#include "core/QivSingleton.h"

class MapAchievementBox;
class MapWorld;
class SelectLevel;

// Holds the template of the boxes that stand on level buttons, and a pool of buttons for worlds that bring none.
// Nothing in the game takes a button or a box from it yet.
class BranchPairSetup : public QivSingletonScene<BranchPairSetup> {
 public:
  static void Describe(Members<BranchPairSetup>& members);

  Ref<GameObject> achievementBox;
  List<Ref<MapWorld>> worlds;  // those that stand in the scene

  // What the map forgets when a level is left or the title begins a new visit.
  static void ResetAllValue();

  // One in the colours of that level: a new one, or one that is not in use.
  Ref<SelectLevel> SpawnLevelButton(int id);
  Ref<SelectLevel> GetLevelButton(int id);
  Ref<SelectLevel> FindSpawnedLevelButton(int levelId) const;
  // On the level's button, as soon as the pool has one.
  void SpawnAchievmentBox(int level);

  Ref<MapWorld> GetWorld(int number) const;
  Ref<SelectLevel> GetLevel(int number) const;

 private:
  Task<> PlaceBox(int level);

  List<Ref<SelectLevel>> spawnedButtons;
  Dictionary<int, Ref<MapAchievementBox>> spawnedBoxes;
};

// The place of a button from the pool. Nothing in the game uses it yet.
class LevelButtonParent : public Component {
 public:
  static void Describe(Members<LevelButtonParent>& members);

  Ref<SelectLevel> child;
  int ID = 0;
  bool flipMe = false;

  void SetLevel(int id, bool activate);

 private:
  void OnCreated() override;
};
