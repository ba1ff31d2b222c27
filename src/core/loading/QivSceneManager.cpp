/*
 * Wraps scene loads so that GamePerformanceManager knows when one is under way: the mark is set
 * before a load starts and cleared by the loaded notice, which Init subscribes to.
 */
#include "core/loading/QivSceneManager.h"

#include "core/device/GamePerformanceManager.h"

SceneLoad QivSceneManager::LoadSceneAsync(int sceneBuildIndex) {
  // Read before the load starts, while the old scene is still the active one.
  PreSceneIndex = Scenes::Active().index;
  CurrSceneIndex = sceneBuildIndex;
  GamePerformanceManager::Instance()->MarkForSceneLoading(true);
  return Scenes::Load(sceneBuildIndex);
}

// Leaves both indexes alone, as the current scene stays.
SceneLoad QivSceneManager::LoadSceneAsyncAdditive(const std::string& sceneName) {
  GamePerformanceManager::Instance()->MarkForSceneLoading(true);
  return Scenes::LoadMore(sceneName);
}

void QivSceneManager::Init() {
  QivSingleton::Init();
  Scenes::Loaded->AddOnce(this, &QivSceneManager::OnSceneLoaded);
}

void QivSceneManager::AppIsQuiting() { Scenes::Loaded->Remove(this, &QivSceneManager::OnSceneLoaded); }

void QivSceneManager::OnSceneLoaded(const Scenes::LoadNotice&) {
  GamePerformanceManager::Instance()->MarkForSceneLoading(false);
}
