/*
 * Clears the request for the level dialog after the base has handled the tap.
 */
#include "map/hud/CancelAutoPlayButton.h"

#include "map/MapFlow.h"

COMPONENT(CancelAutoPlayButton, QivButtonInteractable) {}

void CancelAutoPlayButton::OnClick() {
  QivButtonInteractable::OnClick();
  MapFlow::NeedShowPlayDialog = false;
}
