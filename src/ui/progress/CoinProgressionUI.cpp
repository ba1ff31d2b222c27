/*
 * Shows a panel and closes it after ActiveTime seconds, with each further Show starting that wait
 * anew.
 */
#include "ui/progress/CoinProgressionUI.h"

#include "engine/world/GameObject.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(CoinProgressionUI, Component) {
  FIELDS(ActiveTime, planeTweener);
  OPERATIONS(Show, Close);
}

void CoinProgressionUI::Show() {
  gameObject->SetActive(true);
  // Drops the close that an earlier Show left waiting, which would cut this one short.
  StopTasks();
  StartTask(CloseLater());
  if (!planeTweener->IsShow()) planeTweener->Show();
}

void CoinProgressionUI::Close() { planeTweener->CloseDisable(); }

Task<> CoinProgressionUI::CloseLater() {
  co_await Seconds(ActiveTime);
  Close();
}
