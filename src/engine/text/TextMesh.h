#pragma once

#include <optional>
#include <vector>

#include "engine/picture/Painter.h"
#include "engine/text/TextLayout.h"

namespace engine {

// The room that a text was given, in its own points.
struct TextRoom {
  Rect area;
  bool isThere = false;  // a text without a rectangle has no end
  bool operator==(const TextRoom&) const = default;
};

// Keeps the layout of a text and the pictures of its letters, and makes each anew only when something has changed.
class TextMesh {
 public:
  explicit TextMesh(float unitsPerPoint) : unitsPerPoint(unitsPerPoint) {}

  const Typesetter& Setter(const TextSettings& settings);
  const TextLayout& Layout(const TextSettings& settings, const TextRoom& room);
  // That of the last layout; 0 before the first.
  float LastFontSize() const { return layout ? layout->fontSize : 0; }

  // Shows the last layout.
  void Draw(Painter& painter, Color color, const Material* material);

 private:
  // How large a point is on the picture, and how far the text's origin lies from the corner of a pixel.
  struct Grid {
    float density = 0;
    Vector2 rest;
    bool operator==(const Grid&) const = default;
  };
  struct Paint {
    Color color;
    float outline = 0;
    Color outlineColor;
    bool underlay = false;
    Color underlayColor;
    Vector2 underlayOffset;
    Grid grid;
    int generation = 0;
    bool operator==(const Paint&) const = default;
  };
  struct Piece {
    const Texture* page;  // none is plain colour
    Rect place;
    Rect area;  // of the page
    Color color;
  };

  Grid GridFor(const Painter& painter);
  void Build();
  // All letters with a pen around them, in their own colours when none is given.
  void AddLayer(float pen, Vector2 offset, const Color* color);
  void AddLetter(const PlacedLetter& letter, const LetterStyle& style, float pen, Vector2 offset, Color color);
  void AddLine(const PlacedLetter& letter, float height, float pen, Vector2 offset, Color color);

  const float unitsPerPoint;
  int fontVersion = 0;
  std::optional<Typesetter> setter;
  TextRoom room;
  std::optional<TextLayout> layout;

  bool isBuilt = false;
  Paint paint;
  std::vector<Piece> pieces;
  Grid lastGrid;
  int64_t lastStep = -1;
};

}  // namespace engine
