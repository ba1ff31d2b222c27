/*
 * Draws the crown boosts as won or not won, and a bar beside them. Show() does both, and
 * SetCrownFill() moves only the bar.
 */
#include "events/crownrush/CrownPrizes.h"

#include "engine/ui/Image.h"
#include "ui/progress/ProgressBar_Controller.h"

COMPONENT(CrownPrizes, Component) {
  FIELDS(crownFill, PowerupIndicator, PowerupBGs, NormalBg, ActiveBg, disabledMaterial);
}

void CrownPrizes::SetCrownFill(int crowns) {
  const float share = static_cast<float>(crowns) / static_cast<float>(PowerupIndicator.size());
  // With three boosts, two crowns fill 0.67, but one crown or -1 leaves the bar empty.
  crownFill->SetCurValue(crowns >= 2 ? share : 0);
}

void CrownPrizes::Show(int crowns) {
  SetCrownFill(crowns);
  for (int i = 0; i < PowerupIndicator.Count(); i++) {
    const bool isWon = i < crowns;
    PowerupIndicator[static_cast<size_t>(i)]->material = isWon ? nullptr : disabledMaterial;
    PowerupBGs[static_cast<size_t>(i)]->sprite = isWon ? ActiveBg : NormalBg;
  }
}
