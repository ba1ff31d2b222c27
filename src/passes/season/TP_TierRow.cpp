#include "passes/season/TP_TierRow.h"

#include "engine/ui/Image.h"
#include "events/timed/Countdown.h"
#include "passes/season/TP_RewardItem.h"
#include "passes/season/TundrelPassManager.h"
#include "ui/texts/QivText.h"

COMPONENT(TP_TierRow, Component) {
  members("FreeRewards", &TP_TierRow::FreeRewards);
  members("PaidRewards", &TP_TierRow::PaidRewards);
  members("hexagon", &TP_TierRow::hexagon);
  members("tierCount", &TP_TierRow::tierCount);
  members("currenttierCount", &TP_TierRow::currenttierCount);
  members("blackShadow", &TP_TierRow::blackShadow);
  members("divider", &TP_TierRow::divider);
  members("blueArrow", &TP_TierRow::blueArrow);
  members("tierReadyTimerPanel", &TP_TierRow::tierReadyTimerPanel);
  members("tierReadyTimer", &TP_TierRow::tierReadyTimer);
  members("currentTierBgs", &TP_TierRow::currentTierBgs);
  members.Operation("ShowArrow", &TP_TierRow::ShowArrow);
  members.Operation("SetUIForLastGift", &TP_TierRow::SetUIForLastGift);
}

void TP_TierRow::SetData(int tier) {
  const auto pass = TundrelPassManager::Instance();
  const bool isCurrent = tier == pass->CurrentTier(), isAhead = tier > pass->CurrentTier();
  divider->SetActive(true);
  for (const auto& number : {tierCount, currenttierCount}) {
    number->Set(std::to_string(tier));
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
  if (tierReadyTimerPanel->IsActive()) blackShadow->SetActive(true);
}

void TP_TierRow::UpdateTimer() {
  if (!tierReadyTimerPanel->IsActive()) return;
  const auto pass = TundrelPassManager::Instance();
  if (pass->IsCurrentTierReady()) return SetData(FreeRewards->currentTier);
  Countdown::Show(tierReadyTimer, pass->GetTimeRemainingForTierUnlock());
}
