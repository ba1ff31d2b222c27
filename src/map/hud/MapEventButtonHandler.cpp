/*
 * Keeps the lists of buttons shown in the two columns and makes room when they fill up. Buttons
 * report through ShowBtn and HideBtn, which update the lists and call Refresh to apply the limits.
 * At most one locked button is held in canShowBeforeUnlockBtn to be shown greyed out; CheckBtn has
 * to pick it before HideBtn is called, or the button is hidden like the others.
 */
#include "map/hud/MapEventButtonHandler.h"

#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "map/hud/MapEventButton.h"
#include "ui/images/GrayoutExt.h"

COMPONENT(MapEventButtonHandler, Component) {
  FIELDS(lowPriorityBtnLeft, lowPriorityBtnRight, crosspromoObj, darkTowerBtn, leftRowBtnsParent, rightRowBtnsParent);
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

void MapEventButtonHandler::OnCreated() {
  QivSingletonScene::OnCreated();
  // Inactive buttons are included, since a hidden one must still be refreshed to find out that it
  // may show.
  allButtons = gameObject->GetAllBelow<MapEventButton>(Search::InactiveToo);
  for (const Ref<MapEventButton>& button : allButtons) {
    const bool isRight = button->gameObject->IsBelow(*rightRowBtnsParent);
    button->eventButtonType = isRight ? EventButtonType::Right : EventButtonType::Left;
  }
}

void MapEventButtonHandler::OnEnabled() {
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &MapEventButtonHandler::OnSceneSwitched);
}

void MapEventButtonHandler::OnDisabled() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &MapEventButtonHandler::OnSceneSwitched);
}

void MapEventButtonHandler::OnSceneSwitched(ActiveScene scene) {
  if (scene != ActiveScene::MAP) return;
  // Comes before the refresh, so that the buttons report to columns in which this one is back on
  // the right.
  MoveDarkTowerBtnBackToOriginalPosition();
  RefreshAllButtons();
}

bool MapEventButtonHandler::CanShowButtonBeforeUnlock() { return QivFireConfig::CAN_SHOW_LOCKED_BUTTON(); }

void MapEventButtonHandler::RefreshAllButtons() {
  for (const Ref<MapEventButton>& button : allButtons) button->Refresh();
}

// The fourth button on the left, or on the right, removes that side's low-priority object. With
// fewer than four on the right the cross-promotion object is switched on. A sixth on the right
// sends the dark tower button to the left, which leaves five.
void MapEventButtonHandler::Refresh() {
  if (leftRowBtns.Count() > 3) GiveWay(lowPriorityBtnLeft);
  if (rightRowBtns.Count() >= 4) {
    GiveWay(lowPriorityBtnRight);
  } else if (crosspromoObj) {
    crosspromoObj->SetActive(true);
  }
  if (rightRowBtns.Count() > 5) MoveDarkTowerBtn(EventButtonType::Left);
}

void MapEventButtonHandler::MoveDarkTowerBtnBackToOriginalPosition() { MoveDarkTowerBtn(EventButtonType::Right); }

void MapEventButtonHandler::MoveDarkTowerBtn(EventButtonType side) {
  const bool toLeft = side == EventButtonType::Left;
  const Ref<MapEventButton> button = darkTowerBtn ? darkTowerBtn->Get<MapEventButton>() : nullptr;
  // Remove tells whether the button was listed on the other side. If not, it is hidden or already
  // in place, and nothing moves.
  if (!button || !(toLeft ? rightRowBtns : leftRowBtns).Remove(button)) return;
  AddOnce(toLeft ? leftRowBtns : rightRowBtns, button);
  // Kept in step with the list, because ShowBtn picks the column by this value.
  button->eventButtonType = side;
  darkTowerBtn->SetParent((toLeft ? leftRowBtnsParent : rightRowBtnsParent).Get(), Keep::Local);
}

void MapEventButtonHandler::ShowBtn(const Ref<MapEventButton>& button, const Ref<GameObject>& object) {
  if (const auto look = object->Get<GrayoutExt>()) look->SetUnLocked();
  // A button may report itself shown repeatedly; a second entry would distort the counts in
  // Refresh.
  AddOnce(button->GetEventVButtonType() == EventButtonType::Left ? leftRowBtns : rightRowBtns, button);
  object->SetActive(true);
  Refresh();
}

bool MapEventButtonHandler::IsGreyedOut(const Ref<MapEventButton>& button) const {
  return CanShowButtonBeforeUnlock() && button->CanShowBeforeUnlock() && button == canShowBeforeUnlockBtn;
}

void MapEventButtonHandler::HideBtn(const Ref<MapEventButton>& button, const Ref<GameObject>& object) {
  if (IsGreyedOut(button)) {
    if (const auto look = object->Get<GrayoutExt>()) look->SetLocked();
    // The greyed button stays visible, so neither the lists nor the layout change.
    return;
  }
  // The right list is searched only if the left one didn't hold the button.
  if (!leftRowBtns.Remove(button)) rightRowBtns.Remove(button);
  object->SetActive(false);
  Refresh();
}

void MapEventButtonHandler::UpdateIapButton() {
  ExtraCount++;
  Refresh();
}

// The chosen one steps down once the player has reached its level.
void MapEventButtonHandler::CheckBtn(const Ref<MapEventButton>& button) {
  const int chosenLevel = canShowBeforeUnlockBtn ? canShowBeforeUnlockBtn->UnlockLevel : 0;
  // Emptied first, so that the button passed in can take the place in the same call.
  if (chosenLevel > 0 && chosenLevel <= UnlockManager::MaxLevelUnlocked()) canShowBeforeUnlockBtn = nullptr;
  if (!CanShowButtonBeforeUnlock() || !button->CanShowBeforeUnlock()) return;
  if (button->UnlockLevel <= 0 || button->UnlockLevel <= UnlockManager::MaxLevelUnlocked()) return;
  // The lowest level still ahead wins, and on a tie the earlier choice stays. With level 20
  // reached, a button for 50 gives way to one for 30, while one for 15 was already turned down
  // above.
  if (canShowBeforeUnlockBtn && canShowBeforeUnlockBtn->UnlockLevel <= button->UnlockLevel) return;
  canShowBeforeUnlockBtn = button;
}

// Takes the place only when it is free, and compares no levels, unlike CheckBtn.
void MapEventButtonHandler::CheckBtnForCommingSoon(const Ref<MapEventButton>& button) {
  if (!CanShowButtonBeforeUnlock() || !button->CanShowBeforeUnlock() || canShowBeforeUnlockBtn) return;
  canShowBeforeUnlockBtn = button;
}
