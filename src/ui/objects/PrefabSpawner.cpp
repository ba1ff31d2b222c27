/*
 * Copies prefabs below their parents and keeps the copies in myObjs. With DESTROY each Spawn makes
 * new copies and Stop destroys those it holds; with DEACTIVATE Stop hides them and the next Spawn
 * shows the same ones again. PrefabInitializer is simpler: it copies once, on creation, and keeps
 * no list.
 */
#include "ui/objects/PrefabSpawner.h"

#include "core/helpers/QivRandom.h"
#include "core/storage/QivSetting.h"
#include "ui/effects/SetParticleSortingLayer.h"

COMPONENT(PrefabSpawner, Component) {
  FIELDS(maxLife, spawnType, prefabToSpawn, killType, autoSpawnStopWithEnable, spawnPositions, destroyFromSetting);
  OPERATIONS(Spawn, Stop);
}

void PrefabSpawner::OnCreated() {
  if (destroyFromSetting && !QivSetting::Instance()->userSetting->animationOn) gameObject->Destroy();
}

void PrefabSpawner::OnEnabled() {
  if (autoSpawnStopWithEnable) Spawn();
}

void PrefabSpawner::OnDisabled() {
  if (autoSpawnStopWithEnable) Stop();
}

void PrefabSpawner::Spawn() {
  // Reuse is all or nothing: if one copy is gone, the rest are destroyed and a full set is made.
  // With ANY, reuse also keeps the earlier pick.
  if (killType == SelfDestroy::KillType::DEACTIVATE && !myObjs.empty()) {
    if (ShowAgain()) return;
    Clear();
  }
  const auto& prefabs =
      spawnType == SpawnType::ALL ? prefabToSpawn : List<Ref<GameObject>>{QivRandom::pickRandom(prefabToSpawn)};
  const auto& parents = spawnPositions.empty() ? List<Ref<GameObject>>{gameObject} : spawnPositions;
  // Every prefab goes below every parent: two prefabs and three places give six copies. ANY picks
  // once, so all three places get the same prefab.
  myObjs = SpawnPrefabs(prefabs, parents, killType, maxLife);
}

// Only when none of the copies was taken away.
bool PrefabSpawner::ShowAgain() {
  if (!std::all_of(myObjs.begin(), myObjs.end(), [](const auto& copy) { return static_cast<bool>(copy); })) {
    return false;
  }
  for (const Ref<GameObject>& copy : myObjs) {
    const Ref<SelfDestroy> destroyer = copy->Get<SelfDestroy>();
    if (!copy->IsActive()) destroyer->CancelCalls();  // of a life that was cut short
    // Set before the copy is activated, so that a changed maxLife is in place by then.
    destroyer->life = maxLife;
    copy->SetActive(true);
  }
  return true;
}

void PrefabSpawner::Stop() {
  if (killType == SelfDestroy::KillType::DESTROY) return Clear();
  for (const Ref<GameObject>& copy : myObjs) {
    if (copy) copy->SetActive(false);
  }
}

void PrefabSpawner::Clear() {
  for (const Ref<GameObject>& copy : myObjs) {
    // A copy may already have gone by itself, which leaves an empty entry.
    if (copy) copy->Destroy();
  }
  myObjs.clear();
}

List<Ref<GameObject>> PrefabSpawner::SpawnPrefabs(const List<Ref<GameObject>>& prefabs,
                                                  const List<Ref<GameObject>>& parents, SelfDestroy::KillType killType,
                                                  float life) {
  List<Ref<GameObject>> copies;
  for (const Ref<GameObject>& prefab : prefabs) {
    for (const Ref<GameObject>& parent : parents) {
      copies.push_back(SpawnPrefab(*prefab, parent.Get(), killType, life));
    }
  }
  return copies;
}

Ref<GameObject> PrefabSpawner::SpawnPrefab(const GameObject& prefab, GameObject* parent, SelfDestroy::KillType killType,
                                           float life) {
  GameObject* copy = GameObject::Copy(prefab, {}, {}, parent);
  copy->Add<SelfDestroy>()->Initialize(life, killType);
  copy->Add<SetParticleSortingLayer>();
  // Last, when its components are in place; it also shows a copy that came out inactive.
  copy->SetActive(true);
  return copy;
}

COMPONENT(PrefabInitializer, Component) { FIELDS(prefabsToInit); }

void PrefabInitializer::OnCreated() {
  for (const Ref<GameObject>& prefab : prefabsToInit) SpawnPrefab(prefab, gameObject);
}

namespace {

void SetLayer(GameObject& object, int layer) {
  // An inactive object keeps its layer, and so does all below it.
  if (!object.IsActive()) return;
  object.layer = layer;
  for (GameObject* child : object.Children()) SetLayer(*child, layer);
}

}  // namespace

Ref<GameObject> PrefabInitializer::SpawnPrefab(const Ref<GameObject>& prefab, GameObject* parent) {
  if (!prefab) return nullptr;
  GameObject* copy = GameObject::Copy(*prefab, {}, {}, parent);
  // The parent must exist here, as its layer is read.
  SetLayer(*copy, parent->layer);
  return copy;
}
