/*
 * Decides whether the popup about the first pin is due after level 3, and opens and closes it. The
 * popup's own handler holds the tweener that moves it in and out.
 */
#include "map/arrival/FirstPinAppreciation.h"

#include "config/LevelPlayerPrefs.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "map/MapFlow.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(FirstPinAppreciation, Component) {}

COMPONENT(FirstPinPopupEventHandler, Component) {
  FIELDS(planeTweener);
  OPERATIONS(Close);
}

// Right after that win the indicator has still to move on.
bool FirstPinAppreciation::PerfectTimeToShowFirstTimePinInfo() {
  constexpr int level = 3;
  // All four must hold: the last visit was to level 3, it was cleared at the first attempt, played
  // no more than once, and the indicator has not finished moving.
  return MapFlow::LastVisit == level && LevelPlayerPrefs::IsLevelCleardOnFirstAttemp(level) &&
         LevelUpMonitor::Instance()->GetPlayCount(level) <= 1 && !MapFlow::FinishedMoveSquirrelIcon;
}

void FirstPinAppreciation::Show() {
  MakePopup(firstPin, PopUpAssetLoader::GetPopUp(POPUP_NAME), gameObject);
  firstPin->SetActive(true);
  firstPin->Get<FirstPinPopupEventHandler>()->planeTweener->Show();
}

// Closing also destroys the popup, so Show goes through MakePopup each time.
void FirstPinPopupEventHandler::Close() { planeTweener->CloseDestroy(); }
