/*
 * Takes a seat at the update manager from start to destruction, and passes updates on only while
 * the button is active in the tree.
 */
#include "map/hud/MapEventButton.h"

COMPONENT(MapEventButton, CancelAutoPlayButton) { FIELDS(canShowBeforeUnlock); }

void MapEventButton::OnStarted() { updaterId = QivUpdateManager::Register(&seat, 1, true); }
void MapEventButton::OnDestroyed() { updaterId = QivUpdateManager::DeRegister(updaterId); }

void MapEventButton::Seat::QivUpdate() {
  if (owner.gameObject->IsActiveInTree()) owner.QivUpdate();
}
