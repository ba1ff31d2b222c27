#pragma once

#include <memory>
#include <string>

#include "engine/picture/Graphic.h"
#include "engine/text/Font.h"

enum class TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

// What becomes of words that find no room.
enum class TextOverflow { Show, Cut, Dots };

struct TextMargins {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const TextMargins&) const = default;
};

namespace engine {
class TextMesh;
}

// What all texts have, on canvases and in the world. Its fields may be set at any time: the text is laid out again when
// it is next drawn or measured, and only if something has changed. Sizes are in units of a canvas, or in hundredths of
// a unit of the world. Colour and material are those of the graphic; the material also gives outline and shadow.
class AnyText {
 public:
  virtual ~AnyText();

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
  TextMargins margins;
  // Each line's characters run from right to left as they stand; nothing is turned round or joined.
  bool rightToLeft = false;
  // Tags such as <b>, <i>, <u>, <br>, <color=#rrggbb>, <alpha=#aa>, <size=60>, <size=150%> and <link=address>. Switch
  // them off for what players have typed.
  bool markup = true;

  // Of the whole text on as few lines as it has itself.
  float PreferredWidth();
  // Of the text wrapped in its present width.
  float PreferredHeight();
  // At once, for those who need the result before the text is drawn.
  void LayOutNow();
  // What the last layout chose; 0 before the first.
  float ShownFontSize() const;
  int LineCount();

  // The address of the link at this place of the world; empty when there is none.
  std::string LinkAt(Vector3 worldPoint);
  // Where a caret before this character stands, in own units, as a rectangle without width. Counts code points.
  Rect CaretPlace(int character);

  Graphic& graphic;  // the same component

 protected:
  AnyText(Graphic& graphic, float unitsPerPoint);
  void DrawText(Painter& painter);

 private:
  std::unique_ptr<engine::TextMesh> mesh;
};

// A plain text on a canvas: it knows no tags and always runs from left to right.
class Text : public Graphic, public AnyText {
 public:
  static void Describe(Members<Text>& members);
  Text();
  void Draw(Painter& painter) override { DrawText(painter); }
};

class RichText : public Graphic, public AnyText {
 public:
  static void Describe(Members<RichText>& members);
  RichText();
  void Draw(Painter& painter) override { DrawText(painter); }
};

// A rich text of the world outside canvases. Without a rectangle it is never wrapped and stands around its object.
class WorldText : public Renderer, public AnyText {
 public:
  static void Describe(Members<WorldText>& members);
  WorldText();
  Rect Bounds() const override;
  void Draw(Painter& painter) override { DrawText(painter); }
};
