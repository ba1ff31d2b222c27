#include "map/hud/MapEventButtonHandler.h"

#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "map/hud/MapEventButton.h"
#include "ui/images/GrayoutExt.h"

COMPONENT(MapEventButtonHandler, Component) {
  members("leftRowBtns", &MapEventButtonHandler::leftRowBtns);
  members("rightRowBtns", &MapEventButtonHandler::rightRowBtns);
  members("allButtons", &MapEventButtonHandler::allButtons);
  members("lowPriorityBtnLeft", &MapEventButtonHandler::lowPriorityBtnLeft);
  members("lowPriorityBtnRight", &MapEventButtonHandler::lowPriorityBtnRight);
  members("crosspromoObj", &MapEventButtonHandler::crosspromoObj);
  members("darkTowerBtn", &MapEventButtonHandler::darkTowerBtn);
  members("leftRowBtnsParent", &MapEventButtonHandler::leftRowBtnsParent);
  members("rightRowBtnsParent", &MapEventButtonHandler::rightRowBtnsParent);
}

namespace {

using Column = List<Ref<MapEventButton>>;

void AddOnce(Column& column, const Ref<MapEventButton>& button) {
  if (!column.Contains(button)) column.push_back(button);
}

void GiveWay(const Ref<GameObject>& object) {
  if (object) object->SetActive(false);
}

}  // namespace

void MapEventButtonHandler::OnEnabled() {
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &MapEventButtonHandler::OnSceneSwitched);
}

void MapEventButtonHandler::OnDisabled() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &MapEventButtonHandler::OnSceneSwitched);
}

void MapEventButtonHandler::OnSceneSwitched(ActiveScene scene) {
  if (scene != ActiveScene::MAP) return;
  MoveDarkTowerBtnBackToOriginalPosition();
  RefreshAllButtons();
}

bool MapEventButtonHandler::CanShowButtonBeforeUnlock() { return QivFireConfig::CAN_SHOW_LOCKED_BUTTON(); }

void MapEventButtonHandler::RefreshAllButtons() {
  for (const Ref<MapEventButton>& button : allButtons) button->Refresh();
}

void MapEventButtonHandler::Refresh() {
  if (leftRowBtns.Count() > 3) GiveWay(lowPriorityBtnLeft);
  if (rightRowBtns.Count() >= 4) {
    GiveWay(lowPriorityBtnRight);
  } else if (crosspromoObj) {
    crosspromoObj->SetActive(true);
  }
  if (rightRowBtns.Count() > 5) MoveDarkTowerBtn(rightRowBtns, leftRowBtns, leftRowBtnsParent);
}

void MapEventButtonHandler::MoveDarkTowerBtnBackToOriginalPosition() {
  MoveDarkTowerBtn(leftRowBtns, rightRowBtns, rightRowBtnsParent);
}

void MapEventButtonHandler::MoveDarkTowerBtn(Column& from, Column& to, const Ref<GameObject>& parent) {
  const Ref<MapEventButton> button = darkTowerBtn ? darkTowerBtn->Get<MapEventButton>() : nullptr;
  if (!button || !from.Remove(button)) return;
  AddOnce(to, button);
  darkTowerBtn->SetParent(parent.Get(), Keep::Local);
}

void MapEventButtonHandler::ShowBtn(const Ref<MapEventButton>& button, const Ref<GameObject>& object) {
  if (const auto look = object->Get<GrayoutExt>()) look->SetUnLocked();
  AddOnce(button->GetEventVButtonType() == EventButtonType::Left ? leftRowBtns : rightRowBtns, button);
  object->SetActive(true);
  Refresh();
}

void MapEventButtonHandler::HideBtn(const Ref<MapEventButton>& button, const Ref<GameObject>& object) {
  if (CanShowButtonBeforeUnlock() && button->CanShowBeforeUnlock() && button == canShowBeforeUnlockBtn) {
    if (const auto look = object->Get<GrayoutExt>()) look->SetLocked();
    return;
  }
  if (!leftRowBtns.Remove(button)) rightRowBtns.Remove(button);
  object->SetActive(false);
  Refresh();
}

void MapEventButtonHandler::UpdateIapButton() {
  ExtraCount++;
  Refresh();
}

void MapEventButtonHandler::CheckBtn(const Ref<MapEventButton>& button) {
  if (!CanShowButtonBeforeUnlock() || !button->CanShowBeforeUnlock()) return;
  if (button->UnlockLevel <= 0 || button->UnlockLevel <= UnlockManager::MaxLevelUnlocked()) return;
  if (canShowBeforeUnlockBtn && canShowBeforeUnlockBtn->UnlockLevel <= button->UnlockLevel) return;
  canShowBeforeUnlockBtn = button;
}

void MapEventButtonHandler::CheckBtnForCommingSoon(const Ref<MapEventButton>& button) {
  if (!CanShowButtonBeforeUnlock() || !button->CanShowBeforeUnlock() || canShowBeforeUnlockBtn) return;
  canShowBeforeUnlockBtn = button;
}
