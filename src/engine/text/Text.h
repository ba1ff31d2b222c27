#pragma once

#include <memory>
#include <string>

#include "engine/picture/Graphic.h"
#include "engine/text/TextSettings.h"
#include "engine/ui/Measured.h"

namespace engine {
class TextMesh;
struct TextRoom;
}  // namespace engine

// What all texts have, on canvases and in the world. The settings may be changed at any time: the text is laid out
// again when it is next drawn or measured, and only if something is different. Colour and material are those of the
// graphic; the material also gives outline and shadow.
class AnyText : public TextSettings, public Measured {
 public:
  ~AnyText() override;
  AnyText(const AnyText&) = delete;

  Graphic& graphic;  // the same component

  // Of the whole text on as few lines as it has itself, margins included.
  float PreferredWidth() override;
  // Of the text wrapped in its present width, margins included.
  float PreferredHeight() override;
  // At once, for those who need the result before the text is drawn.
  void LayOutNow();
  // What the last layout chose; 0 before the first.
  float ShownFontSize() const;
  int LineCount();

  // The address of the link at this place of the world; empty when there is none.
  std::string LinkAt(Vector3 worldPoint);
  // Where a caret before this character stands, in own units, as a rectangle without width. Counts code points.
  Rect CaretPlace(int character);

 protected:
  AnyText(Graphic& graphic, float unitsPerPoint);
  void DrawText(Painter& painter);
  Rect TextBounds();

 private:
  engine::TextRoom Room() const;

  float unitsPerPoint;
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
