/*
 * Sends out the remaining time on each update and ends the run once it falls below zero, quietly
 * on the world map or by leaving the event's own map.
 */
#include "events/lovetale/LoveTaleTimer.h"

#include "events/lovetale/LoveTaleHandler.h"
#include "events/timed/Countdown.h"

COMPONENT(LoveTaleTimer, QivUpdater) {}

void LoveTaleTimer::OnDisabled() {
  QivUpdater::OnDisabled();
  onTimerUpdate->Clear();
}

void LoveTaleTimer::QivUpdate() {
  if (!LoveTaleHandler::HasInstance()) return;
  const auto tale = LoveTaleHandler::Instance();
  const auto run = tale->loveTaleEventData;
  if (!run || run->IsEventEnd || !run->IsIntroShown) return;
  const TimeSpan left = tale->GetRemainingTime();
  // Exactly zero still counts as time left.
  if (left.TotalSeconds() >= 0) return onTimerUpdate->Raise(Countdown::Text(left));
  if (!tale->loveTaleInProgress) {
    tale->EndOnWorldMap();
    return onTimerEnd->Raise();
  }
  // A round that was cleared in time is closed by its own popup.
  if (run->IsGiftAvailable() || tale->giftigInProgress || run->IsAllRewardGiven()) return;
  // Marked as ended first, so that later updates stop at the check above and the end is raised
  // only once.
  tale->SetEventEnd();
  onTimerEnd->Raise();
  tale->ExitLoveTale();
}
