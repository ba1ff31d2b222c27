/*
 * Links the workshop's popups into a chain: the go button of the introduction leads to the
 * how-to-play page, and closing that leads to the rewards. Each next popup is opened from the
 * callback given to the tweener's Close.
 */
#include "events/workshop/SantaWorkshopUI.h"

#include "events/workshop/SantaWorkshopManager.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(SantaWorkshopUI, Component) {
  FIELDS(tweener);
  OPERATIONS(OnClickGoBtn);
}

COMPONENT(SantaWorkshopHowToPlay, Component) {
  FIELDS(tweener);
  OPERATIONS(OnClickCloseButton);
}

void SantaWorkshopUI::OnClickGoBtn() {
  tweener->Close([] { SantaWorkshopManager::Instance()->ShowSantaWorkshopHowToPlay(); });
}

void SantaWorkshopHowToPlay::OnClickCloseButton() {
  tweener->Close([] { SantaWorkshopManager::Instance()->ShowSantaWorkshopRewardsUI(); });
}
