#include "engine/ui/Layout.h"

namespace {

Static<std::vector<engine::LayoutPart*>> parts;

float Along(Vector2 vector, Axis axis) { return axis == Axis::Horizontal ? vector.x : vector.y; }

void Resize(GameObject& object, Axis axis, float length) {
  Vector2 size = object.Size();
  if (Along(size, axis) == length) return;
  (axis == Axis::Horizontal ? size.x : size.y) = length;
  object.SetSize(size);
}

int DepthOf(const Transform& object) {
  int depth = 0;
  for (const Transform* above = object.Parent(); above; above = above->Parent()) depth++;
  return depth;
}

// What an object's content asks for; 0 when it has none.
float PreferredLength(const GameObject& object, Axis axis) {
  float length = 0;
  for (Component* component : object.Components()) {
    if (!component->IsEnabled()) continue;
    if (const auto* item = dynamic_cast<const LayoutItem*>(component)) {
      const float set = axis == Axis::Horizontal ? item->preferredWidth : item->preferredHeight;
      if (set >= 0) return set;
    }
    if (auto* measured = dynamic_cast<Measured*>(component)) {
      length = std::max(length, axis == Axis::Horizontal ? measured->PreferredWidth() : measured->PreferredHeight());
    }
  }
  return length;
}

}  // namespace

// --- the step

void engine::LayoutPart::OnEnabled() { parts->push_back(this); }
void engine::LayoutPart::OnDisabled() { std::erase(*parts, this); }

void engine::LayoutPart::RunAll() {
  std::vector<std::pair<int, LayoutPart*>> topDown;
  for (LayoutPart* part : *parts) topDown.emplace_back(DepthOf(*part->gameObject), part);
  std::stable_sort(topDown.begin(), topDown.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    for (const auto& [depth, part] : topDown) part->Arrange(axis);
  }
}

COMPONENT(LayoutItem, Component) { FIELDS(ignoreLayout, preferredWidth, preferredHeight); }

// --- groups

void LayoutGroup::Describe(Members<LayoutGroup>& members) {
  members.Inherit<Component>();
  FIELDS(padding, childAlignment, reverse);
}

std::vector<GameObject*> LayoutGroup::Items() const {
  std::vector<GameObject*> items;
  for (GameObject* child : gameObject->Children()) {
    if (!child->IsActive() || !child->IsRect() || child->IsDoomed()) continue;
    const Ref<LayoutItem> item = child->Get<LayoutItem>();
    if (!item || !item->IsEnabled() || !item->ignoreLayout) items.push_back(child);
  }
  if (reverse) std::reverse(items.begin(), items.end());
  return items;
}

float LayoutGroup::PaddingAlong(Axis axis) const {
  return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::AlignmentAlong(Axis axis) const {
  const int place = static_cast<int>(childAlignment);  // row by row from the top left
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

void LayoutGroup::Put(GameObject& item, Axis axis, float from) {
  constexpr Vector2 topLeft(0, 1);
  if (!(item.AnchorMin() == topLeft) || !(item.AnchorMax() == topLeft)) {
    const Vector2 size = item.Size();
    item.SetAnchors(topLeft, topLeft);
    item.SetSizeDelta(size);
  }
  Vector2 place = item.AnchoredPosition();
  if (axis == Axis::Horizontal) {
    place.x = from + item.Width() * item.Pivot().x;
  } else {
    place.y = -from - item.Height() * (1 - item.Pivot().y);
  }
  if (!(place == item.AnchoredPosition())) item.SetAnchoredPosition(place);
}

// --- rows and columns

void LineLayout::Describe(Members<LineLayout>& members) {
  members.Inherit<LayoutGroup>();
  FIELDS(spacing, controlWidth, controlHeight, expandWidth, expandHeight);
}

COMPONENT(RowLayout, LineLayout) {}
COMPONENT(ColumnLayout, LineLayout) {}

float LineLayout::SizeFor(GameObject& item, Axis axis) const {
  const bool control = axis == Axis::Horizontal ? controlWidth : controlHeight;
  const Ref<ContentSizeFitter> fitter = item.Get<ContentSizeFitter>();
  const bool fits = fitter && fitter->IsEnabled() && (axis == Axis::Horizontal ? fitter->fitWidth : fitter->fitHeight);
  return control || fits ? PreferredLength(item, axis) : Along(item.Size(), axis);
}

float LineLayout::Preferred(Axis axis) const {
  const std::vector<GameObject*> items = Items();
  float length = 0;
  for (GameObject* item : items) {
    const float size = SizeFor(*item, axis);
    length = axis == line ? length + size : std::max(length, size);
  }
  if (axis == line && !items.empty()) length += spacing * static_cast<float>(items.size() - 1);
  return length + PaddingAlong(axis);
}

void LineLayout::Arrange(Axis axis) {
  const std::vector<GameObject*> items = Items();
  if (items.empty()) return;
  const bool control = axis == Axis::Horizontal ? controlWidth : controlHeight;
  const bool expand = axis == Axis::Horizontal ? expandWidth : expandHeight;
  const float room = Along(gameObject->Size(), axis) - PaddingAlong(axis);
  const float before = axis == Axis::Horizontal ? padding.left : padding.top;
  const float alignment = AlignmentAlong(axis);

  const float free = axis == line ? room - (Preferred(axis) - PaddingAlong(axis)) : 0;
  const float extra = expand && free > 0 ? free / static_cast<float>(items.size()) : 0;
  float from = before + (extra > 0 ? 0 : free * alignment);
  for (GameObject* item : items) {
    const float size = SizeFor(*item, axis);
    const float slot = axis != line ? room : size + extra;
    const float length = control && expand ? slot : control && axis != line ? std::min(size, room) : size;
    if (control) Resize(*item, axis, length);
    Put(*item, axis, from + (slot - length) * alignment);
    if (axis == line) from += slot + spacing;
  }
}

// --- grids

COMPONENT(GridLayout, LayoutGroup) { FIELDS(cellSize, spacing, columns); }

int GridLayout::Columns() const {
  if (columns > 0) return columns;
  const float room = gameObject->Width() - PaddingAlong(Axis::Horizontal) + spacing.x;
  return std::max(1, static_cast<int>((room + 0.001f) / std::max(cellSize.x + spacing.x, 1.0f)));
}

float GridLayout::PreferredWidth() {
  const int across = columns > 0 ? columns : Columns();
  return static_cast<float>(across) * (cellSize.x + spacing.x) - spacing.x + PaddingAlong(Axis::Horizontal);
}

float GridLayout::PreferredHeight() {
  const int across = Columns();
  const int rows = (static_cast<int>(Items().size()) + across - 1) / across;
  const float spaces = rows > 0 ? spacing.y : 0;
  return static_cast<float>(rows) * (cellSize.y + spacing.y) - spaces + PaddingAlong(Axis::Vertical);
}

void GridLayout::Arrange(Axis axis) {
  const std::vector<GameObject*> items = Items();
  const int count = static_cast<int>(items.size());
  const int across = Columns();
  const int lines = axis == Axis::Horizontal ? std::min(across, count) : (count + across - 1) / across;
  const float pitch = Along(cellSize + spacing, axis);
  const float used = static_cast<float>(lines) * pitch - Along(spacing, axis) + PaddingAlong(axis);
  const float before = axis == Axis::Horizontal ? padding.left : padding.top;
  const float start = before + (Along(gameObject->Size(), axis) - used) * AlignmentAlong(axis);
  for (int i = 0; i < count; i++) {
    const int place = axis == Axis::Horizontal ? i % across : i / across;
    Resize(*items[static_cast<size_t>(i)], axis, Along(cellSize, axis));
    Put(*items[static_cast<size_t>(i)], axis, start + static_cast<float>(place) * pitch);
  }
}

// --- fitters

COMPONENT(ContentSizeFitter, Component) { FIELDS(fitWidth, fitHeight); }

void ContentSizeFitter::Arrange(Axis axis) {
  if (axis == Axis::Horizontal ? fitWidth : fitHeight) Resize(*gameObject, axis, PreferredLength(*gameObject, axis));
}

COMPONENT(AspectRatioFitter, Component) { FIELDS(mode, aspectRatio); }

void AspectRatioFitter::Arrange(Axis axis) {
  if (aspectRatio <= 0) return;
  if (mode == Mode::WidthControlsHeight && axis == Axis::Vertical) {
    Resize(*gameObject, axis, gameObject->Width() / aspectRatio);
  } else if (mode == Mode::HeightControlsWidth && axis == Axis::Horizontal) {
    Resize(*gameObject, axis, gameObject->Height() * aspectRatio);
  } else if (mode >= Mode::FitInParent && gameObject->Parent()) {
    const Vector2 room = gameObject->Parent()->Size();
    const bool byWidth = (room.x / aspectRatio <= room.y) == (mode == Mode::FitInParent);
    const float length = axis == Axis::Horizontal ? (byWidth ? room.x : room.y * aspectRatio)
                                                  : (byWidth ? room.x / aspectRatio : room.y);
    Resize(*gameObject, axis, length);
  }
}
