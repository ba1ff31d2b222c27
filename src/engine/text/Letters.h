#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// What tags do to letters.
struct LetterStyle {
  std::optional<Color> color;  // in place of the text's own
  float alpha = 1;
  float size = 1;  // share of the text's font size
  bool bold = false;
  bool italic = false;
  bool underlined = false;
  bool struck = false;
  int link = -1;  // by its place in the list
};

// A text in single characters, its tags taken out.
struct Letters {
  std::u32string codes;
  std::vector<uint16_t> styleOf;  // of each character
  std::vector<LetterStyle> styles{LetterStyle()};
  std::vector<std::string> links;  // their addresses
};

// Bytes that are no UTF-8 become a replacement character.
std::u32string ToCodePoints(const std::string& text);
Letters ReadPlain(const std::string& text);
// A size in a tag may be a number of the same kind as the font size, or a share of it in percent.
Letters ReadTagged(const std::string& text, float fontSize, bool rightToLeft);

}  // namespace engine
