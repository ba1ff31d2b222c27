#pragma once

#include "core/QivSingleton.h"

// Starts the scene loads of the game and remembers where the player came from.
class QivSceneManager : public QivSingleton<QivSceneManager> {
 public:
  static inline Static<int> PreSceneIndex;
  static inline Static<int> CurrSceneIndex;

  static SceneLoad LoadSceneAsync(int sceneBuildIndex);
  static SceneLoad LoadSceneAsyncAdditive(const std::string& sceneName);

  void Init() override;
  void AppIsQuiting() override;

 private:
  void OnSceneLoaded(const Scenes::LoadNotice& notice);
};
