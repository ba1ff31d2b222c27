#include "events/lovetale/LoveTaleMapParts.h"

#include "events/lovetale/LoveTaleHandler.h"

COMPONENT(LoveTaleEndPositionCheckMark, Component) { members("endPoint", &LoveTaleEndPositionCheckMark::endPoint); }
COMPONENT(LoveTaleHider, Component) {}
COMPONENT(LoveTaleLevelNumber, LoveTaleHider) {}
COMPONENT(LoveTaleRestart, LoveTaleHider) {}

void LoveTaleHider::OnEnabled() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) gameObject->SetActive(false);
}
