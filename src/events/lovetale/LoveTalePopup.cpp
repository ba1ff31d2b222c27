/*
 * Closes the event's popups, by the tweener where there is one and otherwise by destroying the
 * object at once. Closing the clear popup also marks the event as ended and then leaves it.
 */
#include "events/lovetale/LoveTalePopup.h"

#include "events/lovetale/LoveTaleHandler.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(LoveTalePopup, Component) {
  FIELDS(tweener);
  OPERATIONS(HidePopup);
}

COMPONENT(LoveTaleEventClearPopup, LoveTalePopup) { OPERATIONS(OnClosePressed, OnContinuePressed); }

void LoveTalePopup::HidePopup() {
  if (!tweener) return gameObject->Destroy();
  tweener->CloseDestroy();
}

void LoveTaleEventClearPopup::OnClosePressed() {
  HidePopup();
  LoveTaleHandler::Instance()->SetEventEnd();
  LoveTaleHandler::Instance()->ExitLoveTale();
}
