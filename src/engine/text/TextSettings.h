#pragma once

#include <string>

#include "engine/text/Font.h"

enum class TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

// What becomes of words that find no room.
enum class TextOverflow { Show, Cut, Dots };

// All that decides how a text is laid out. Sizes are in units of a canvas, or in hundredths of a unit of the world.
struct TextSettings {
  std::string text;
  Ref<Font> font;  // none is the common one
  float fontSize = 36;
  TextAlign align = TextAlign::Center;
  // The largest font size between the two with which everything fits, in place of the font size.
  bool autoSize = false;
  float minSize = 10;
  float maxSize = 72;
  // Lines end at white space, and between characters where a script has none.
  bool wrap = true;
  TextOverflow overflow = TextOverflow::Show;
  // In hundredths of the font size, added to what the font gives.
  float characterSpacing = 0;
  float lineSpacing = 0;
  Margins margins;
  // Each line's characters run from right to left as they stand; nothing is turned round or joined.
  bool rightToLeft = false;
  // Tags such as <b>, <i>, <u>, <s>, <br>, <color=#rrggbb>, <alpha=#aa>, <size=60>, <size=150%> and <link=address>.
  // Switch them off for what players have typed.
  bool markup = true;

  bool operator==(const TextSettings&) const = default;
};
