#include "events/lovetale/LoveTalePopup.h"

#include "events/lovetale/LoveTaleHandler.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(LoveTalePopup, Component) {
  members("tweener", &LoveTalePopup::tweener);
  members.Operation("HidePopup", &LoveTalePopup::HidePopup);
}

COMPONENT(LoveTaleEventClearPopup, LoveTalePopup) {
  members.Operation("OnClosePressed", &LoveTaleEventClearPopup::OnClosePressed);
  members.Operation("OnContinuePressed", &LoveTaleEventClearPopup::OnContinuePressed);
}

void LoveTalePopup::HidePopup() {
  if (!tweener) return gameObject->Destroy();
  tweener->CloseDestroy();
}

void LoveTaleEventClearPopup::OnClosePressed() {
  HidePopup();
  LoveTaleHandler::Instance()->SetEventEnd();
  LoveTaleHandler::Instance()->ExitLoveTale();
}
