#pragma once

#include "engine/world/Scenes.h"
#include "map/MapGameSceneTransitioner.h"

// Shows or hides its object on every switch of the mode.
class OnSceneSwitchStateStateSetter : public Component {
 public:
  static void Describe(Members<OnSceneSwitchStateStateSetter>& members);
  bool enable = false;

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnSwitched(ActiveScene);
};

// Takes its object away at the next switch between map and level.
class SelfDestroyOnMapGameSceneSwitch : public Component {
 public:
  static void Describe(Members<SelfDestroyOnMapGameSceneSwitch>& members);

 private:
  void OnStarted() override;
  void OnDestroyed() override;
  void OnSwitched(ActiveScene) { gameObject->Destroy(); }
};

// Shows its objects in one scene only.
class QivSceneActivator : public Component {
 public:
  static void Describe(Members<QivSceneActivator>& members);
  enum LevelEnum : int { MENU, MAP, GAME };

  static int GetLevelNum(LevelEnum level);

  LevelEnum myLevel = MENU;
  List<Ref<GameObject>> content;

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnSceneLoaded(const Scenes::LoadNotice& notice);
  void Show(bool show);
};

// No shots while its object is shown.
class DisableGameTouch : public Component {
 public:
  static void Describe(Members<DisableGameTouch>& members);

 private:
  void OnFrame() override;
  void OnDisabled() override;
};
