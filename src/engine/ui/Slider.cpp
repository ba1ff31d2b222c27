/*
 * Holds a value within its range and shows its share on the fill image: 3 between 2 and 6 gives
 * 0.25, and an empty range gives 0.
 */
#include "engine/ui/Slider.h"

COMPONENT(Slider, Component) {
  FIELDS(minValue, maxValue, value, fill);
  OPERATIONS(SetValue);
}

void Slider::SetValue(float changed) {
  value = std::max(minValue, std::min(changed, maxValue));
  if (!fill) return;
  const float share = maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0;
  if (fill->type == Image::Type::Filled) {
    fill->fillAmount = share;
  } else {
    fill->gameObject->SetAnchors({0, 0}, {share, 1});
  }
}
