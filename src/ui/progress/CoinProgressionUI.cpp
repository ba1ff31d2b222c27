#include "ui/progress/CoinProgressionUI.h"

#include "engine/world/GameObject.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(CoinProgressionUI, Component) {
  members("ActiveTime", &CoinProgressionUI::ActiveTime);
  members("planeTweener", &CoinProgressionUI::planeTweener);
  members.Operation("Show", &CoinProgressionUI::Show);
  members.Operation("Close", &CoinProgressionUI::Close);
}

void CoinProgressionUI::Show() {
  gameObject->SetActive(true);
  StopTasks();
  StartTask(CloseLater());
  planeTweener->Show();
}

void CoinProgressionUI::Close() { planeTweener->CloseDisable(); }

Task<> CoinProgressionUI::CloseLater() {
  co_await Seconds(ActiveTime);
  Close();
}
