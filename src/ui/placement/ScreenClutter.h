#pragma once

#include <vector>

#include "engine/base/Math.h"

class GameObject;

// The words, buttons and pictures that the player looks at just now: those of the popup in front, or else all.
class ScreenClutter {
 public:
  // The widget itself and what lies below it are left out.
  explicit ScreenClutter(const GameObject& widget);

  // How much of them the widget hides where it stands. Words count most.
  float Hidden() const;

 private:
  struct Thing {
    Rect place;  // in pixels
    float weight;
  };

  const GameObject& widget;
  std::vector<Thing> things;
};
