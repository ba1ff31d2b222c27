#include "events/workshop/SantaWorkshopUI.h"

#include "events/workshop/SantaWorkshopManager.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(SantaWorkshopUI, Component) {
  members("tweener", &SantaWorkshopUI::tweener);
  members.Operation("OnClickGoBtn", &SantaWorkshopUI::OnClickGoBtn);
}

COMPONENT(SantaWorkshopHowToPlay, Component) {
  members("tweener", &SantaWorkshopHowToPlay::tweener);
  members.Operation("OnClickCloseButton", &SantaWorkshopHowToPlay::OnClickCloseButton);
}

void SantaWorkshopUI::OnClickGoBtn() {
  tweener->Close([] { SantaWorkshopManager::Instance()->ShowSantaWorkshopHowToPlay(); });
}

void SantaWorkshopHowToPlay::OnClickCloseButton() {
  tweener->Close([] { SantaWorkshopManager::Instance()->ShowSantaWorkshopRewardsUI(); });
}
