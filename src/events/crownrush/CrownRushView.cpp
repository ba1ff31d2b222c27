#include "events/crownrush/CrownRushView.h"

#include "events/crownrush/CrownRushManager.h"
#include "play/PreLevelPopUp.h"

COMPONENT(CrownRushView, Component) { members("crownrushInfoContent", &CrownRushView::crownrushInfoContent); }

void CrownRushView::Refresh() {
  crownrushInfoContent->SetActive(CrownRushManager::Instance()->IsLive());
  SetPowerups();
}

void CrownRushView::SetPowerups() {
  gameObject->Get<PreLevelPopUp>()->SetCrown(std::max(CrownRushManager::Instance()->GetCurrentCrownLevel(), 0) - 1);
}
