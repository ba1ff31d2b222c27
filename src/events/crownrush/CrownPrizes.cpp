#include "events/crownrush/CrownPrizes.h"

#include "engine/ui/Image.h"
#include "ui/progress/ProgressBar_Controller.h"

COMPONENT(CrownPrizes, Component) {
  members("crownFill", &CrownPrizes::crownFill);
  members("PowerupIndicator", &CrownPrizes::PowerupIndicator);
  members("PowerupBGs", &CrownPrizes::PowerupBGs);
  members("NormalBg", &CrownPrizes::NormalBg);
  members("ActiveBg", &CrownPrizes::ActiveBg);
  members("disabledMaterial", &CrownPrizes::disabledMaterial);
}

void CrownPrizes::SetCrownFill(int crowns) {
  const float share = static_cast<float>(crowns) / static_cast<float>(PowerupIndicator.size());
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
