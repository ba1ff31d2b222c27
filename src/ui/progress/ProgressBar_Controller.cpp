/*
 * Clamps a value and decides in the base class what share of the bar is seen, while each derived
 * class only draws that share, as a width or as a fill amount.
 */
#include "ui/progress/ProgressBar_Controller.h"

#include "engine/ui/Image.h"

void ProgressBarBase::Describe(Members<ProgressBarBase>& members) {
  members.Inherit<Component>();
  FIELDS(maxRange, minRange, minProgressVal, progressBarFill);
  OPERATIONS(SetCurValue);
}

COMPONENT(ProgressBar_Controller, ProgressBarBase) { FIELDS(sizeX, sizeY); }

COMPONENT(ProgressBar_Fill_Controller, ProgressBarBase) {}

void ProgressBarBase::SetCurValue(float value) {
  curValue = value < 0 ? 0 : std::min(value, maxRange);
  const bool isSeen = curValue >= minProgressVal;
  progressBarFill->SetActive(isSeen);
  // With the defaults 0.05 is drawn as 0.15, while 0.02 hides the fill and draws 0.
  Draw(isSeen ? std::max(curValue, minRange) : 0);
}

void ProgressBarBase::SetMaxRange(float value) {
  // Needs the old maxRange, so it must come before the new one is stored.
  curValue = curValue / maxRange * value;
  maxRange = value < minRange ? minRange : std::min(value, 1.0f);
}

void ProgressBar_Controller::Draw(float share) { progressBarFill->SetSize({share * sizeX, sizeY}); }
void ProgressBar_Fill_Controller::Draw(float share) { progressBarFill->Get<Image>()->fillAmount = share; }
