#pragma once

#include "engine/world/Component.h"

// The colour of a part of the screen by its role. All buttons of one run have the same, which chance chooses.
class SetImageColor : public Component {
 public:
  static void Describe(Members<SetImageColor>& members);

  enum class ImageColor { PlaneBackground, HeaderBackground, ButtonBackground, ScreenshotButtonBackground, HelpText };
  static constexpr float MAX = 255;

  ImageColor imageColor = ImageColor::PlaneBackground;
  Color planeBackgroundColor{249 / MAX, 234 / MAX, 224 / MAX};
  List<Color> buttonBackgroundColorArr{{240 / MAX, 240 / MAX, 240 / MAX}, {230 / MAX, 230 / MAX, 230 / MAX},
                                       {255 / MAX, 255 / MAX, 255 / MAX}, {255 / MAX, 235 / MAX, 10 / MAX},
                                       {75 / MAX, 255 / MAX, 46 / MAX},   {18 / MAX, 123 / MAX, 255 / MAX}};

  Color GetColor() const;

 private:
  void OnCreated() override;
  void OnStarted() override;

  static inline Static<Color> buttonBackgroundColor;
  static inline Static<bool, false> initialized;
};

// Gives its image one of ten strong colours.
class RandomColor : public Component {
 public:
  static void Describe(Members<RandomColor>& members);

  List<Color> colors;

  static Color newColor(float r, float g, float b) { return {r / 255, g / 255, b / 255, 1}; }

 private:
  void OnCreated() override;
  void OnStarted() override;
};
