#pragma once

#include "ui/toggles/ObjectStates.h"

// Makes copies of effects below some places. They go after their life, or hide and are shown again the next time.
class PrefabSpawner : public Component {
 public:
  static void Describe(Members<PrefabSpawner>& members);

  enum class SpawnType { ALL, ANY };  // every template, or one by chance

  float maxLife = 5;
  SpawnType spawnType = SpawnType::ALL;
  List<Ref<GameObject>> prefabToSpawn;
  SelfDestroy::KillType killType = SelfDestroy::KillType::DESTROY;
  bool autoSpawnStopWithEnable = false;
  List<Ref<GameObject>> spawnPositions;  // none is the own object
  bool destroyFromSetting = false;       // not for players who want no animations

  void Spawn();
  void Stop();
  void Clear();

  static List<Ref<GameObject>> SpawnPrefabs(const List<Ref<GameObject>>& prefabs, const List<Ref<GameObject>>& parents,
                                            SelfDestroy::KillType killType, float life);
  static Ref<GameObject> SpawnPrefab(const GameObject& prefab, GameObject* parent, SelfDestroy::KillType killType,
                                     float life);

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  bool ShowAgain();

  List<Ref<GameObject>> myObjs;
};

// Puts one copy of each template below its object when it is created.
class PrefabInitializer : public Component {
 public:
  static void Describe(Members<PrefabInitializer>& members);

  List<Ref<GameObject>> prefabsToInit;

  // On the layer of the parent; none without a template.
  static Ref<GameObject> SpawnPrefab(const Ref<GameObject>& prefab, GameObject* parent);

 private:
  void OnCreated() override;
};
