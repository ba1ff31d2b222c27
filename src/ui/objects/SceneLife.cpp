#include "ui/objects/SceneLife.h"

COMPONENT(SelfDestroyOnMapGameSceneSwitch, Component) {}

void SelfDestroyOnMapGameSceneSwitch::OnStarted() {
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &SelfDestroyOnMapGameSceneSwitch::OnSwitched);
}

void SelfDestroyOnMapGameSceneSwitch::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &SelfDestroyOnMapGameSceneSwitch::OnSwitched);
}

COMPONENT(DoNotDestroy, Component) {}
