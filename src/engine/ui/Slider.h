#pragma once

#include "engine/ui/Image.h"

// Shows how far something has come.
class Slider : public Component {
 public:
  static void Describe(Members<Slider>& members);

  float minValue = 0;
  float maxValue = 1;
  // An image that is filled by its amount; any other one is stretched from the left edge of its parent.
  Ref<Image> fill;

  float Value() const { return value; }
  void SetValue(float changed);  // held between the two ends

 private:
  void OnEnabled() override { SetValue(value); }

  float value = 0;
};
