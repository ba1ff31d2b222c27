/*
 * Runs the bars above the event's map. The handler's onInitilized event starts the work: it
 * decides whether the bars and the play button show, fills in lives and time, and subscribes to
 * LoveTaleTimer, whose ticks then refresh the text and whose end hides the bars. Button presses
 * are passed on to LoveTaleMapUIHandler or raised as onPlayPressed.
 */
#include "events/lovetale/LoveTaleMapHelper.h"

#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleLives.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "events/lovetale/LoveTaleTimer.h"
#include "events/timed/Countdown.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTaleMapHelper, Component) {
  FIELDS(topBar, bottomBar, playButton, withOutIconTimer, lifeIndecators, lifeUsedColor);
  OPERATIONS(LauchLoveTale, ExitLoveTale, ShowInfoPopup, OnPlayClick);
}

void LoveTaleMapHelper::OnEnabled() {
  LoveTaleHandler::onInitilized->AddOnce(this, &LoveTaleMapHelper::OnInitilization);
  onPopUpAppear->AddOnce(this, &LoveTaleMapHelper::OnPlayPopUpAppear);
}

void LoveTaleMapHelper::OnDisabled() {
  LoveTaleHandler::onInitilized->Remove(this, &LoveTaleMapHelper::OnInitilization);
  onPopUpAppear->Remove(this, &LoveTaleMapHelper::OnPlayPopUpAppear);
  // These two were added in OnInitilization, not in OnEnabled, but they must go here as well, or
  // the static events would keep calling a disabled object.
  LoveTaleTimer::onTimerUpdate->Remove(this, &LoveTaleMapHelper::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->Remove(this, &LoveTaleMapHelper::OnTimerEnd);
}

void LoveTaleMapHelper::OnInitilization() {
  LoveTaleTimer::onTimerUpdate->AddOnce(this, &LoveTaleMapHelper::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->AddOnce(this, &LoveTaleMapHelper::OnTimerEnd);
  // Hidden first, so that it stays hidden when the next line leaves early.
  playButton->SetActive(false);
  if (!LoveTaleHandler::IsLoveTaleEventInProgress()) return HideHUD();
  const auto tale = LoveTaleHandler::Instance();
  playButton->SetActive(!tale->IsEventCleared());
  // Asked only when no box is left to open and no gift is still being handed out.
  if (tale->IsEventCleared() && tale->IsAllRewardGiven() && !tale->giftigInProgress)
    tale->IsRightTimeToFinishLoveTale();
  ShowBars(true);
  if (!tale->IsEventHasData()) return;
  // The bars have no crosses, so the empty list leaves just the colour to mark a used life.
  LoveTaleLives::Show(lifeIndecators, {}, lifeUsedColor);
  // Fills in the time at once instead of waiting for the timer's next tick.
  Countdown::Show(withOutIconTimer, tale->GetRemainingTime());
}

void LoveTaleMapHelper::ShowBars(bool show) {
  topBar->SetActive(show);
  bottomBar->SetActive(show);
}

void LoveTaleMapHelper::HideHUD() { ShowBars(false); }

// ShowPlayPopup raises this once its popup is active; the bars then move ahead of it in the order
// of siblings.
void LoveTaleMapHelper::OnPlayPopUpAppear() { gameObject->SetFirstSibling(); }

void LoveTaleMapHelper::OnTimerUpdate(const std::string& timeLeft) { withOutIconTimer->Set(timeLeft); }

void LoveTaleMapHelper::LauchLoveTale() { LoveTaleMapUIHandler::Instance()->LaunchLoveTale(); }

void LoveTaleMapHelper::ExitLoveTale() { LoveTaleMapUIHandler::Instance()->ExitLoveTale(); }

void LoveTaleMapHelper::ShowInfoPopup() { LoveTaleMapUIHandler::Instance()->ShowInfoPopup(); }
