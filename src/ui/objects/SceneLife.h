#pragma once

#include "map/MapGameSceneTransitioner.h"

// Takes its object away at the next switch between map and level.
class SelfDestroyOnMapGameSceneSwitch : public Component {
 public:
  static void Describe(Members<SelfDestroyOnMapGameSceneSwitch>& members);

 private:
  void OnStarted() override;
  void OnDestroyed() override;
  void OnSwitched(ActiveScene) { gameObject->Destroy(); }
};

// Its object lives on when another scene is loaded.
class DoNotDestroy : public Component {
 public:
  static void Describe(Members<DoNotDestroy>& members);

 private:
  void OnCreated() override { gameObject->SurviveSceneLoads(); }
};
