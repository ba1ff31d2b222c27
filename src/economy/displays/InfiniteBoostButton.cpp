/*
 * Redraws a boost's countdown on each update and swaps mObj for replacementObj when the time has
 * run out. OnEnabled draws at once, so that no stale state waits for the next update.
 */
#include "economy/displays/InfiniteBoostButton.h"

#include "core/helpers/QivExtensions.h"
#include "economy/BoostManager.h"
#include "events/timed/Countdown.h"
#include "ui/texts/QivText.h"

COMPONENT(InfiniteBoostButton, QivUpdater) { FIELDS(myBoost, mObj, replacementObj, boostTimeLeft); }

void InfiniteBoostButton::OnEnabled() {
  QivUpdater::OnEnabled();
  QivUpdate();
}

bool InfiniteBoostButton::IsLasting() const {
  return BoostManager::Instance()->GetTimeRemainingForInfiniteBoost(myBoost) >= TimeSpan();
}

void InfiniteBoostButton::QivUpdate() {
  const TimeSpan left = BoostManager::Instance()->GetTimeRemainingForInfiniteBoost(myBoost);
  // Zero still counts as lasting; only a negative time brings the replacement.
  const bool isLasting = left >= TimeSpan();
  QivExtensions::SafeSetActive(mObj, isLasting);
  QivExtensions::SafeSetActive(replacementObj, !isLasting);
  if (isLasting) Countdown::Show(boostTimeLeft, left);
}
