#pragma once

#include "engine/records/Members.h"
#include "engine/text/TextSettings.h"
#include "engine/ui/Measured.h"
#include "engine/world/Component.h"
#include "engine/world/GameObject.h"

// Beside a widget in a layout group: leaves it out, or says what it prefers in place of its content.
class LayoutItem : public Component {
 public:
  static void Describe(Members<LayoutItem>& members);

  bool ignoreLayout = false;
  float preferredWidth = -1;  // below 0 the content tells
  float preferredHeight = -1;
};

enum class Axis { Horizontal, Vertical };

namespace engine {

// Places or sizes rectangles in the layout step: from the top of the tree down, all widths first, then all heights.
class LayoutPart : public Component {
 public:
  virtual void Arrange(Axis axis) = 0;

  // The layout step; also for those who need its result at once.
  static void RunAll();

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine

class Layout {
 public:
  // Brings all layout groups and fitters up to date, instead of waiting for the end of the step.
  static void Force() { engine::LayoutPart::RunAll(); }
};

// Places the active rectangles directly below its object, in their order.
class LayoutGroup : public engine::LayoutPart, public Measured {
 public:
  static void Describe(Members<LayoutGroup>& members);

  Margins padding;
  TextAlign childAlignment = TextAlign::TopLeft;
  bool reverse = false;

 protected:
  std::vector<GameObject*> Items() const;
  float PaddingAlong(Axis axis) const;
  // The share of free room that lies before what is aligned: none at the left or top, all at the right or bottom.
  float AlignmentAlong(Axis axis) const;
  // `from` counts from the left or the top of the group.
  static void Put(GameObject& item, Axis axis, float from);
};

// A row or a column. Items keep their sizes unless the group controls them; it then gives each what it prefers.
class LineLayout : public LayoutGroup {
 public:
  static void Describe(Members<LineLayout>& members);

  float spacing = 0;
  bool controlWidth = false;
  bool controlHeight = false;
  // Shares free room among the items along the line, and fills the group across it.
  bool expandWidth = false;
  bool expandHeight = false;

  void Arrange(Axis axis) override;
  float PreferredWidth() override { return Preferred(Axis::Horizontal); }
  float PreferredHeight() override { return Preferred(Axis::Vertical); }

 protected:
  explicit LineLayout(Axis line) : line(line) {}

 private:
  float Preferred(Axis axis) const;
  float SizeFor(GameObject& item, Axis axis) const;

  Axis line;
};

class RowLayout : public LineLayout {
 public:
  static void Describe(Members<RowLayout>& members);
  RowLayout() : LineLayout(Axis::Horizontal) {}
};

class ColumnLayout : public LineLayout {
 public:
  static void Describe(Members<ColumnLayout>& members);
  ColumnLayout() : LineLayout(Axis::Vertical) {}
};

// Equal cells, row by row.
class GridLayout : public LayoutGroup {
 public:
  static void Describe(Members<GridLayout>& members);

  Vector2 cellSize{100, 100};
  Vector2 spacing;
  int columns = 0;  // 0 is as many as fit

  void Arrange(Axis axis) override;
  float PreferredWidth() override;
  float PreferredHeight() override;

 private:
  int Columns() const;
};

// Makes its own rectangle as large as its content prefers.
class ContentSizeFitter : public engine::LayoutPart {
 public:
  static void Describe(Members<ContentSizeFitter>& members);

  bool fitWidth = false;
  bool fitHeight = false;

  void Arrange(Axis axis) override;
};

// Keeps its own rectangle in shape.
class AspectRatioFitter : public engine::LayoutPart {
 public:
  static void Describe(Members<AspectRatioFitter>& members);

  enum class Mode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
  Mode mode = Mode::None;
  float aspectRatio = 1;  // width by height

  void Arrange(Axis axis) override;
};
