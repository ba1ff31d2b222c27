/*
 * Dresses the plain Text on its object by looking fontClass up in a table of fonts, alignments and
 * colours. The table names fonts by member pointer, so one static copy serves all instances while
 * each brings its own fonts. An object without a Text is left alone.
 */
#include "ui/texts/SetFont.h"

#include "engine/text/Text.h"

COMPONENT(SetFont, UnicodeText) {
  FIELDS(fontClass, SetThemeColor, courgette, handlee, indieflower, comfortaBold, arial);
}

void SetFont::RefreshFont() {
  enum class Colored { Never, WithTheme, Always };
  struct Preset {
    FontClass of;
    Ref<Font> SetFont::*font;
    bool centered = false;
    Colored colored = Colored::Never;
    Color color = {};
  };
  constexpr Color blue{10 / 255.0f, 14 / 255.0f, 104 / 255.0f, 1};
  constexpr Color dark{20 / 255.0f, 20 / 255.0f, 20 / 255.0f, 1};
  static const Preset presets[] = {
      {FontClass::Billing, &SetFont::handlee, true, Colored::Always, blue},
      {FontClass::PageTitle, &SetFont::courgette},
      {FontClass::PopupCurvedTitle, &SetFont::comfortaBold},
      {FontClass::HighlightedText, &SetFont::indieflower, false, Colored::WithTheme, Color::Black()},
      {FontClass::NormalText, &SetFont::handlee, false, Colored::WithTheme, dark},
      {FontClass::NormalStylishText, &SetFont::courgette, false, Colored::WithTheme, dark},
      {FontClass::ButtonText, &SetFont::handlee, true, Colored::WithTheme, dark},
      {FontClass::NumberText, &SetFont::arial},
  };
  const Ref<Text> text = gameObject->Get<Text>();
  if (!text) return;
  for (const Preset& preset : presets) {
    if (preset.of != fontClass) continue;
    // A font that isn't assigned leaves the widget's own in place.
    if (this->*preset.font) text->font = this->*preset.font;
    if (preset.centered) text->align = TextAlign::Center;
    // Billing is coloured in any case, the WithTheme classes only if SetThemeColor is on; titles
    // and numbers keep their colour.
    const bool colored = preset.colored == Colored::Always || (preset.colored == Colored::WithTheme && SetThemeColor);
    if (colored) text->color = preset.color;
  }
  // Holds for all classes, with 100 as the upper limit of the fitted size.
  text->autoSize = true;
  text->maxSize = 100;
}
