#pragma once

#include <optional>

#include "core/QivSingleton.h"

class SkeletonView;

// The curtain that hides every scene load and every switch between map and level. It closes, loads, waits until what
// is behind it is ready, says so, and opens when the map has come to rest. What is asked of it
// meanwhile is left out, as a second tap asks it, unless it has to follow.
class QivLoading : public QivSingletonSafe<QivLoading> {
 public:
  static void Describe(Members<QivLoading>& members);

  // The new scene or mode can take over behind the curtain.
  static inline Static<Event<>> OnSceneLoadingDoneForMapGame;
  // It has closed, and this scene comes next; -1 when it opens on the same one.
  static inline Static<Event<int>> onSceneChangeRequested;

  // Closes and opens again without a load.
  void Transition();
  void LoadScene(int sceneBuildIndex);
  // Where the curtain is closed already, after the load that is under way.
  void LoadSceneNext(int sceneBuildIndex);
  bool IsSnowFlakeHidden() const { return !isSnowflakeVisible; }

 private:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void ShowLevelLoadingEffect(int sceneBuildIndex);
  void Closed();
  Task<> Load(int sceneBuildIndex);
  void OnSceneLoaded(const Scenes::LoadNotice& notice);
  void SceneIsThere(int index);
  Task<> Open(int index);
  bool LoadNext();
  void Opened();

  bool isSnowflakeVisible = false;
  Ref<GameObject> raycastBlocker;
  Ref<SkeletonView> skeletonAnimation;
  int sceneBuildId = -1;
  std::optional<int> nextScene;
  bool showTransitionAnimOnly = false;
};
