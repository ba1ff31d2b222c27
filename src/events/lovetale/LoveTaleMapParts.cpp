/*
 * Registers small marker components for the map. The hiding ones switch their own object off when
 * it is enabled during the event, and nothing here switches it on again.
 */
#include "events/lovetale/LoveTaleMapParts.h"

#include "events/lovetale/LoveTaleHandler.h"

COMPONENT(LoveTaleEndPositionCheckMark, Component) { FIELDS(endPoint); }
COMPONENT(LoveTaleHider, Component) {}
COMPONENT(LoveTaleLevelNumber, LoveTaleHider) {}
COMPONENT(LoveTaleRestart, LoveTaleHider) {}

void LoveTaleHider::OnEnabled() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) gameObject->SetActive(false);
}
