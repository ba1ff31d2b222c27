#pragma once

#include "core/QivSingleton.h"

enum class ActiveScene { Menu, MAP, GAME, LOVETALE };

// Map and levels share one scene. This keeps which of them is showing, and switches behind the loading curtain.
// The mode is always set before the switch is announced. Nothing in the game calls GoToLovetaleFromMapScene,
// GoToArcadelandFromMapScene or GoToMapFromArcadelandScene yet.
class MapGameSceneTransitioner : public QivSingletonSafe<MapGameSceneTransitioner> {
 public:
  static void Describe(Members<MapGameSceneTransitioner>& members);
  static inline Static<Event<ActiveScene>> OnSceneSwitched;

  ActiveScene Mode() const { return activeScene; }
  bool IsMapModeOn() const { return activeScene == ActiveScene::MAP; }
  bool IsGameModeOn() const { return activeScene == ActiveScene::GAME; }
  bool IsLoveTaleModeOn() const { return activeScene == ActiveScene::LOVETALE; }

  void GoToGameFromMapScene();
  void GoToLovetaleFromMapScene() { GoToGameFromMapScene(); }
  void GoToGameFromLovetaleScene() { GoToGameFromMapScene(); }
  void GoToMapFromGameScene();
  // The same from a level that can't be set up, with its life.
  void LeaveUnplayableLevel();
  void GoToMapFromLovetaleScene();
  void GoToMenuFromMapScene();
  void GoToArcadelandFromMapScene();
  void GoToMapFromArcadelandScene();
  // The level starts again, or the next one does.
  void ReloadGame();
  // From the title straight into a level.
  void ForceLoadGameScene();
  void ReloadMapSceneForTesting();
  void LoadMapSceneForTesting();
  void ReloadCurrentSceneForTesting();

  void MarkSceneReadyToSwitch();
  void ResetSceneSwitchFlags();

 private:
  void OnCreated() override;
  void OnSceneLoaded(const Scenes::LoadNotice& notice);
  void SwitchToMap();
  void SwitchToGame();
  void EnterMap();
  void EnterGame();
  void Trace(const std::string& step) const;

  ActiveScene activeScene = ActiveScene::Menu;
  bool switchToMapFromGameScene = false;
  bool switchToGameFromMapScene = false;
  bool reloadGameScene = false;
  Action<> _onSceneReadyCallback;
};
