#include "engine/ui/InputField.h"

#include "engine/base/Utf16.h"
#include "engine/input/Touches.h"
#include "engine/text/Arabic.h"
#include "engine/world/Time.h"

COMPONENT(InputField, Selectable) {
  FIELDS(textComponent, placeholder, characterLimit, caretWidth, scrolls, onValueChanged, onSelect);
  OPERATIONS(SetText, Select);
}

void InputField::OnEnabled() {
  Selectable::OnEnabled();
  if (textComponent) textComponent->markup = false;
  Show();
}

void InputField::OnDisabled() {
  Deselect();
  Selectable::OnDisabled();
}

void InputField::Select() {
  if (IsFocused() || !IsRunning() || !IsInteractable()) return;
  Typing::SetTarget(this);
  typedAt = Time::Real();
  onSelect.Raise();
}

void InputField::Deselect() {
  if (IsFocused()) Typing::SetTarget(nullptr);
  if (caret) caret->SetEnabled(false);
}

void InputField::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  pressedIn = Time::Steps();
  Select();
}

template <class Edit>
void InputField::Change(Edit edit) {
  const std::string before = line.Text();
  line.limit = characterLimit;
  edit();
  typedAt = Time::Real();
  Show();
  if (line.Text() != before) onValueChanged.Raise(line.Text());
}

void InputField::SetText(const std::string& text) {
  Change([&] { line.SetText(text); });
}

void InputField::Type(const std::string& text) {
  Change([&] { line.Type(text); });
}

void InputField::Press(EditKey key) {
  if (key == EditKey::Enter) return Deselect();
  Change([&] { line.Press(key); });
}

void InputField::Show() {
  beforeCaret = line.Text().substr(0, line.CaretByte());
  if (textComponent && scrolls) {
    ScrollToCaret();
  } else if (textComponent) {
    DirectedText directed = Directed(line.Text());
    textComponent->text = std::move(directed.text);
    textComponent->rightToLeft = directed.rightToLeft;
  }
  if (placeholder) placeholder->SetActive(line.Text().empty());
}

void InputField::ScrollToCaret() {
  const float room = textComponent->graphic.gameObject->Width();
  const auto fits = [&](const std::string& part) {
    textComponent->text = part;
    return textComponent->PreferredWidth() <= room;
  };
  std::string rest = line.Text().substr(line.CaretByte());
  while (!beforeCaret.empty() && !fits(beforeCaret)) beforeCaret = Utf16::Cut(beforeCaret, 1);
  while (!rest.empty() && !fits(beforeCaret + rest)) rest = Utf16::Cut(rest, 0, Utf16::Length(rest) - 1);
  textComponent->text = beforeCaret + rest;
}

void InputField::OnLateFrame() {
  Selectable::OnLateFrame();
  const bool isTapElsewhere = Touches::WasPressed() && pressedIn != Time::Steps();
  if (!IsFocused() || isTapElsewhere) return Deselect();  // another box may have taken the keyboard
  ShowCaret();
}

// It blinks, but not while the player types.
void InputField::ShowCaret() {
  if (!textComponent) return;
  Graphic& letters = textComponent->graphic;
  if (!caret) {
    GameObject* object = GameObject::Create("Caret", letters.gameObject);
    caret = object->Add<Image>();
    caret->catchesTouches = false;
    object->SetPivot({0.5f, 0});
  }
  EditedLine shown;  // two Arabic letters may join into one
  shown.Type(JoinArabic(beforeCaret));
  const Rect place = textComponent->CaretPlace(shown.CaretCharacter());
  caret->gameObject->SetLocalPosition({place.x, place.y, 0});
  caret->gameObject->SetSize({caretWidth, place.height});
  caret->color = letters.color;
  caret->SetEnabled(std::fmod(Time::Real() - typedAt, 1.0) < 0.5);
}
