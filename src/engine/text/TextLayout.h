#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/text/Font.h"
#include "engine/text/Letters.h"
#include "engine/text/TextSettings.h"

namespace engine {

struct PlacedLetter {
  FontGlyph glyph;
  uint16_t style;
  int index;      // in the text
  float size;     // its font size
  float advance;  // the room that it takes on the line
  Vector2 place;  // of its left end on the line
};

struct TextLayout {
  float fontSize = 0;
  Vector2 size;                       // of the lines
  std::vector<PlacedLetter> letters;  // after the last one stands an empty one
  int lines = 0;
};

// Measures a text once and then lays it out in any size and room: all widths are in shares of the font size.
class Typesetter {
 public:
  Typesetter(const TextSettings& settings, const Font& font);

  // Without a room the lines stand around its corner.
  TextLayout LayOut(const Rect& room, bool hasRoom) const;
  // What the text takes in a room of this width; 0 is one without an end.
  Vector2 Measure(float fontSize, float width) const;

  const TextSettings& Settings() const { return settings; }
  const Letters& Text() const { return letters; }

 private:
  struct Letter {
    FontGlyph glyph;
    float advance;
    float size;
    bool isSpace;
    bool mayBreakBefore;
  };
  struct Line {
    size_t first, end, next;  // the white space between end and next isn't seen
    float width;
    float height;
    float tallest;  // letter, by font size
    bool dots = false;
  };
  struct Lines {
    std::vector<Line> list;
    float width = 0;
    float height = 0;
    bool brokenWord = false;
  };

  Letter MeasureLetter(size_t at, const Font& font) const;
  Lines Break(float width) const;
  Line Close(size_t first, size_t end, size_t next) const;
  bool Fits(float fontSize, const Rect& room) const;
  float LargestSize(const Rect& room) const;
  void Shorten(Lines& lines, Vector2 room) const;
  Vector2 Place(const Line& line, Vector2 start, TextLayout& layout) const;

  const TextSettings settings;
  Letters letters;
  std::vector<Letter> measured;
  Letter dots;
};

}  // namespace engine
