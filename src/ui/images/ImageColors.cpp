/*
 * Colours an image once, when it starts, either by its role or by a random pick.
 */
#include "ui/images/ImageColors.h"

#include "core/helpers/QivRandom.h"
#include "engine/ui/Image.h"

COMPONENT(SetImageColor, Component) { FIELDS(imageColor, planeBackgroundColor, buttonBackgroundColorArr); }

void SetImageColor::OnCreated() {
  // Flag and colour are shared by all instances, so the first one created picks from its own list
  // and the rest keep that colour.
  if (std::exchange(*initialized, true)) return;
  buttonBackgroundColor = QivRandom::pickRandom(buttonBackgroundColorArr);
}

void SetImageColor::OnStarted() { gameObject->Get<Image>()->color = GetColor(); }

Color SetImageColor::GetColor() const {
  switch (imageColor) {
    case ImageColor::ButtonBackground:
      return buttonBackgroundColor;
    case ImageColor::PlaneBackground:
      return planeBackgroundColor;
    // The header, screenshot button and help text roles end up white.
    default:
      return Color::White();
  }
}

COMPONENT(RandomColor, Component) { FIELDS(colors); }

void RandomColor::OnCreated() {
  // Replaces any list set before. newColor scales 0-255 to 0-1, so 66 becomes about 0.26.
  colors = {newColor(0, 66, 255),   newColor(30, 82, 245), newColor(247, 104, 100), newColor(231, 44, 247),
            newColor(124, 116, 53), newColor(80, 80, 80),  newColor(169, 46, 183),  newColor(25, 25, 25),
            newColor(242, 124, 81), newColor(84, 170, 241)};
}

void RandomColor::OnStarted() { gameObject->Get<Image>()->color = QivRandom::pickRandom(colors); }
