#pragma once

#include <optional>

#include "core/QivSingleton.h"

enum class ActiveScene;

// Shows what flies and walks only in levels, and remembers where the visiting bird was hit.
class GameSceneLoader : public QivSingletonSafe<GameSceneLoader> {
 public:
  static void Describe(Members<GameSceneLoader>& members);

  static constexpr const char* PP_BIRD_HIT_KEY = "LevelBirdHitKey";

  Dictionary<int, bool> birdHit;  // by level
  List<Ref<GameObject>> birds, animals, flyPath, walkPath;
  List<Ref<GameObject>> mapLoaders, gameLoaders;  // only on the map, and only in levels

  void BirdHit(int level);
  void BirdHit();
  bool IsBirdHit(int level) const { return birdHit.Get(level); }
  void ReadBirdHit();
  void SaveBirdHit() const;
  void SetPosition();
  void SetActive(bool show);

 private:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnSceneLoaded(const Scenes::LoadNotice&) { Refresh(); }
  void OnSceneSwitched(ActiveScene) { Refresh(); }
  void Refresh();

  std::optional<int> tween;
};
