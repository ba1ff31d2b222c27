/*
 * Components that show, hide or remove objects as the game changes scene or mode. Two follow the
 * transitioner's switch event, one follows scene loads, and one holds a setting of the gameplay
 * controller frame by frame. What they subscribe at the start they take back when destroyed, so no
 * event reaches a dead object.
 */
#include "map/SceneComponents.h"

#include "core/Constants.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(OnSceneSwitchStateStateSetter, Component) { FIELDS(enable); }

void OnSceneSwitchStateStateSetter::OnCreated() {
  MapGameSceneTransitioner::OnSceneSwitched->Add(this, &OnSceneSwitchStateStateSetter::OnSwitched);
}
void OnSceneSwitchStateStateSetter::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &OnSceneSwitchStateStateSetter::OnSwitched);
}
void OnSceneSwitchStateStateSetter::OnSwitched(ActiveScene) { gameObject->SetActive(enable); }

COMPONENT(SelfDestroyOnMapGameSceneSwitch, Component) {}

void SelfDestroyOnMapGameSceneSwitch::OnStarted() {
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &SelfDestroyOnMapGameSceneSwitch::OnSwitched);
}

void SelfDestroyOnMapGameSceneSwitch::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &SelfDestroyOnMapGameSceneSwitch::OnSwitched);
}

COMPONENT(QivSceneActivator, Component) { FIELDS(myLevel, content); }

// Relies on the scene indices following the enum's order from Constants::Levels::MENU on: GAME is
// 2 and gives MENU + 2. A value outside the enum gives -1.
int QivSceneActivator::GetLevelNum(LevelEnum level) {
  return level >= MENU && level <= GAME ? Constants::Levels::MENU + level : -1;
}

void QivSceneActivator::OnCreated() {
  if (content.empty()) QivLog::Error(gameObject->Name() + " : Please initialized content ");
  // It has to outlive a load to hear of the next one.
  gameObject->SurviveSceneLoads();
  Scenes::Loaded->Add(this, &QivSceneActivator::OnSceneLoaded);
  Show(false);
}
void QivSceneActivator::OnDestroyed() { Scenes::Loaded->Remove(this, &QivSceneActivator::OnSceneLoaded); }
void QivSceneActivator::OnSceneLoaded(const Scenes::LoadNotice& notice) { Show(notice.index == GetLevelNum(myLevel)); }

void QivSceneActivator::Show(bool show) {
  for (const Ref<GameObject>& object : content) object->SetActive(show);
}

COMPONENT(DisableGameTouch, Component) {}

void DisableGameTouch::OnFrame() {
  // Repeated on each frame, so touch stays off even if other code turns it on meanwhile.
  if (GameplayController::HasInstance()) GameplayController::Instance()->SetIsGameTouchActive(false);
}
void DisableGameTouch::OnDisabled() {
  if (GameplayController::HasInstance()) GameplayController::Instance()->SetIsGameTouchActive(true);
}
