/*
 * Draws one tier as past, current or still ahead, by comparing its number with the manager's
 * current tier. SetData sets the whole look and hands the tier on to both rewards. While the timer
 * panel shows, UpdateTimer renews the countdown, and once the tier is ready it draws the row
 * afresh.
 */
#include "passes/season/TP_TierRow.h"

#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "passes/season/TP_RewardItem.h"
#include "passes/season/TundrelPassManager.h"
#include "ui/texts/QivText.h"

COMPONENT(TP_TierRow, Component) {
  FIELDS(FreeRewards, PaidRewards, hexagon, tierCount, currenttierCount, blackShadow, divider, blueArrow,
         tierReadyTimerPanel, tierReadyTimer, currentTierBgs);
  OPERATIONS(ShowArrow, SetUIForLastGift);
}

void TP_TierRow::SetData(int tier) {
  const auto pass = TundrelPassManager::Instance();
  const bool isCurrent = tier == pass->CurrentTier(), isAhead = tier > pass->CurrentTier();
  divider->SetActive(true);
  for (const auto& number : {tierCount, currenttierCount}) {
    number->Set(std::to_string(tier));
    // In the current row both sides are true for currenttierCount; in the others both are false
    // for tierCount. So one label shows at a time.
    number->gameObject->SetActive((number == currenttierCount) == isCurrent);
  }
  hexagon->sprite = pass->GetHexaIndicator(tier);
  hexagon->material = isAhead ? pass->grayMat : nullptr;
  blackShadow->SetActive(isAhead);
  for (const auto& background : currentTierBgs) background->SetActive(isCurrent);
  tierReadyTimerPanel->SetActive(isCurrent && !pass->IsCurrentTierReady());
  if (isCurrent) Countdown::Show(tierReadyTimer, pass->GetTimeRemainingForTierUnlock());
  FreeRewards->SetData(tier);
  PaidRewards->SetData(tier);
}

// The last tier stays in the shade until its day.
void TP_TierRow::SetUIForLastGift(int tier) {
  SetData(tier);
  // Has to follow SetData, which takes the shadow off the current tier.
  if (tierReadyTimerPanel->IsActive()) blackShadow->SetActive(true);
}

void TP_TierRow::UpdateTimer() {
  if (!tierReadyTimerPanel->IsActive()) return;
  const auto pass = TundrelPassManager::Instance();
  // The row keeps no number of its own, so it is read back from the free reward. SetData then
  // hides the panel, which ends these updates.
  if (pass->IsCurrentTierReady()) return SetData(FreeRewards->currentTier);
  Countdown::Show(tierReadyTimer, pass->GetTimeRemainingForTierUnlock());
}
