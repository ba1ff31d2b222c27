/*
 * Keeps the testers' console in step with the scene on show, holds the device-time switch and
 * opens or closes the windows and panels. Unlocking, locking and jumping to a level come from the
 * inherited level routines, which are started from Init, OnStarted and the first arrival on the
 * map.
 */
#include "devtools/EnhancedDebugTool.h"

#include "map/MapGameSceneTransitioner.h"

COMPONENT(EnhancedDebugTool, Component) {
  FIELDS(openConsoleButton, debugWindow, finishLevelButton, reloadSceneButton);
  members.Inherit<LevelRoutines>();
  OPERATIONS(ShowDebugWindow, CloseDebugWindow, ShowDebugButton, CloseAllDebugOption);
}

namespace {

constexpr StoredValue<bool> storedDeviceTime{"isdevicetime", false};

}  // namespace

void EnhancedDebugTool::Init() {
  days = 0;
  WipeIfWanted();
}

void EnhancedDebugTool::OnEnabled() {
  if (KeepLTUTAfterRestart) SetDeviceTime(true);
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &EnhancedDebugTool::OnSceneSwitched);
  // A scene switch from before the subscription would be missed, so the present mode is applied by
  // hand.
  if (MapGameSceneTransitioner::HasInstance()) OnSceneSwitched(MapGameSceneTransitioner::Instance()->Mode());
}

void EnhancedDebugTool::OnStarted() {
  makeLoveTaleEasyForTesters = bool{LoveTaleTesterKey};
  UnlockAndLockAsWanted(this);
}

void EnhancedDebugTool::OnDisabled() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &EnhancedDebugTool::OnSceneSwitched);
}

void EnhancedDebugTool::OnSceneSwitched(ActiveScene mode) {
  finishLevelButton->SetActive(mode == ActiveScene::GAME);
  reloadSceneButton->SetActive(mode == ActiveScene::GAME || mode == ActiveScene::MAP);
  if (mode == ActiveScene::MAP) JumpOnce();
}

bool EnhancedDebugTool::IS_DEVICE_TIME() {
  // The stored value is read once, at the first question; after that memory answers. SetDeviceTime
  // writes both, so they can't drift apart.
  if (isDeviceTime == -1) isDeviceTime = storedDeviceTime ? 1 : 0;
  return isDeviceTime == 1;
}

void EnhancedDebugTool::SetDeviceTime(bool on) {
  isDeviceTime = on ? 1 : 0;
  storedDeviceTime = on;
}

void EnhancedDebugTool::ShowDebugWindow() { debugWindow->SetActive(true); }
void EnhancedDebugTool::CloseDebugWindow() { debugWindow->SetActive(false); }
void EnhancedDebugTool::ShowDebugButton() { openConsoleButton->SetActive(true); }

void EnhancedDebugTool::CloseAllDebugOption() {
  debugWindow->SetActive(false);
  openConsoleButton->SetActive(false);
}

void EnhancedDebugTool::EventTabItemClick(const Ref<GameObject>& header) {
  // The panel is found only by its place, so it must be the sibling directly after its header.
  GameObject* panel = header->Parent()->Child(header->SiblingIndex() + 1);
  panel->SetActive(!panel->IsActive());
}
