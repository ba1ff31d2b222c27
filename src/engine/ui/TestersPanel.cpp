/*
 * Draws a panel that is described anew in each step, yet keeps its widgets between steps. RunStep
 * resets the turn and runs the hook; the Gui calls made there take widgets from the list in order
 * through Ask, and the ones left over are hidden. Taps arrive through a callback and wait in the
 * widget until its next Button call. Window and Line change the shared corner and strip for their
 * content only, with Inside restoring them.
 */
#include "engine/ui/TestersPanel.h"

#include "engine/picture/Screen.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Overlay.h"
#include "engine/world/World.h"

using engine::Overlay;

namespace {

enum class Kind { Button, Label, TextBox, Window };

// A widget is kept for as long as the same kind is asked for in the same turn.
struct Widget {
  Kind kind;
  Ref<GameObject> object;
  Ref<Text> text;
  Ref<InputField> field;
  // What was asked for last; a change means the same widget now stands for something else.
  std::string label;
  bool tapped = false;
};

// A row or a column that is being filled.
struct Strip {
  bool isRow = false;
  // Where the next widget goes, counted from the corner of the window.
  Vector2 next;
  // The room taken so far, which Line hands to the strip around it.
  Vector2 size;
};

struct PanelState {
  std::vector<std::shared_ptr<Widget>> widgets;
  size_t turn = 0;
  Vector2 corner;  // of the window that is being filled
  Strip strip;
};

Static<PanelState> panelState;

// Brings back what held before, also when the content ends in an error.
template <class T>
class Inside {
 public:
  Inside(T& variable, T now) : variable(variable), before(std::exchange(variable, now)) {}
  ~Inside() { variable = before; }

 private:
  T& variable;
  T before;
};

float LineHeight() { return static_cast<float>(Screen::Height()) / 24; }

std::shared_ptr<Widget> Make(Kind kind) {
  auto made = std::make_shared<Widget>();
  made->kind = kind;
  const float size = LineHeight() * 0.4f;
  GameObject* root = Overlay::Root();
  const Color box = kind == Kind::Button ? Overlay::accent : kind == Kind::TextBox ? Color::White() : Overlay::paper;
  if (kind == Kind::Label) {
    made->text = Overlay::AddText(root, {}, "", size, Overlay::ink);
    made->object = made->text->gameObject;
    return made;
  }
  made->object = Overlay::AddBox(root, {}, box, kind != Kind::TextBox)->gameObject;
  made->text = Overlay::AddText(made->object.Get(), {}, "", size, Overlay::ink);
  made->text->gameObject->SetPivot({0.5f, 0.5f});
  made->text->gameObject->StretchToParent();
  // Relative to the stretched parent: with the pivot in the middle, 2 pixels are left free on each
  // side.
  made->text->gameObject->SetSizeDelta({-4, -4});
  if (kind == Kind::Window) {
    made->text->align = TextAlign::Top;
    made->text->margins.top = LineHeight() * 0.2f;
  }
  if (kind == Kind::TextBox) {
    made->field = made->object->Add<InputField>();
    made->field->textComponent = made->text.Get();
  }
  if (kind == Kind::Button) {
    // A weak pointer, so that the callback does not keep a replaced widget alive.
    made->object->Add<Button>()->onClick.Add([widget = std::weak_ptr(made)] {
      if (const auto tapped = widget.lock()) tapped->tapped = true;
    });
  }
  return made;
}

Widget& Ask(Kind kind, const Rect& place, const std::string& label) {
  PanelState& now = *panelState;
  if (now.turn == now.widgets.size()) now.widgets.push_back(Make(kind));
  // The list holds pointers, so the reference given out stays valid when a later call makes the
  // list grow.
  std::shared_ptr<Widget>& widget = now.widgets[now.turn++];
  // The object may also have been destroyed from outside; then only a new one is made.
  if (widget->kind != kind || !widget->object) {
    if (widget->object) widget->object->DestroyNow();
    widget = Make(kind);
  }
  if (widget->label != label) widget->tapped = false;  // was another one when the finger met it
  widget->label = label;
  // All widgets are siblings under the root, so their order must follow the calls: a window's
  // content comes after the window itself.
  widget->object->SetLastSibling();
  widget->object->SetActive(true);
  constexpr float gap = 2;
  Overlay::Place(*widget->object, {now.corner.x + place.x + gap, now.corner.y + place.y + gap, place.width - 2 * gap,
                                   place.height - 2 * gap});
  return *widget;
}

}  // namespace

bool Gui::Button(const Rect& place, const std::string& label) {
  Widget& widget = Ask(Kind::Button, place, label);
  widget.text->text = label;
  // Clears the tap as it is read, so one tap gives true once.
  return std::exchange(widget.tapped, false);
}

void Gui::Label(const Rect& place, const std::string& text) { Ask(Kind::Label, place, text).text->text = text; }

std::string Gui::TextBox(const Rect& place, const std::string& text) {
  Widget& widget = Ask(Kind::TextBox, place, "");
  // While the box has the focus, the caller's text must not overwrite what is being typed.
  if (!widget.field->IsFocused() && widget.field->Text() != text) widget.field->SetText(text);
  return widget.field->Text();
}

void Gui::Window(int id, const Rect& place, const std::string& title, const std::function<void(int)>& content) {
  // Asked for before the corner moves, because the window itself is placed within the one around
  // it.
  Ask(Kind::Window, place, title).text->text = title;
  const Inside corner(panelState->corner, panelState->corner + Vector2{place.x, place.y});
  // Starts one line down, below the title.
  const Inside strip(panelState->strip, Strip{false, {LineHeight() / 6, LineHeight()}, {}});
  content(id);
}

Rect Gui::Next(Vector2 size) {
  Strip& strip = panelState->strip;
  if (size.y <= 0) size.y = LineHeight();
  const Rect place{strip.next.x, strip.next.y, size.x, size.y};
  if (strip.isRow) {
    strip.next.x += size.x;
    // A row adds widths and keeps the greatest height: 100 by 45 and 50 by 60 make 150 by 60. A
    // column does the reverse.
    strip.size = {strip.size.x + size.x, std::max(strip.size.y, size.y)};
  } else {
    strip.next.y += size.y;
    strip.size = {std::max(strip.size.x, size.x), strip.size.y + size.y};
  }
  return place;
}

void Gui::Line(bool isRow, const Content& content) {
  Vector2 size;
  {
    // The inner strip starts where the outer one stands. Its size must be read before the block
    // ends, when the outer strip returns.
    const Inside strip(panelState->strip, Strip{isRow, panelState->strip.next, {}});
    content();
    size = panelState->strip.size;
  }
  // Moves the outer strip past the whole group. Empty content is left out, since Next would turn
  // its height of 0 into a line.
  if (size.y > 0) Next(size);
}

void engine::TestersPanel::RunStep() {
  panelState->turn = 0;
  panelState->strip = {};
  World::Get().RunHook(TestersPanelHook);
  for (size_t i = panelState->turn; i < panelState->widgets.size(); i++) {
    if (panelState->widgets[i]->object) panelState->widgets[i]->object->SetActive(false);
  }
}
