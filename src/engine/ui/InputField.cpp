#include "engine/ui/InputField.h"

#include "engine/input/Touches.h"
#include "engine/text/Arabic.h"
#include "engine/world/Time.h"

COMPONENT(InputField, Selectable) {
  members("textComponent", &InputField::textComponent);
  members("placeholder", &InputField::placeholder);
  members("characterLimit", &InputField::characterLimit);
  members("caretWidth", &InputField::caretWidth);
  members("onValueChanged", &InputField::onValueChanged);
  members("onSelect", &InputField::onSelect);
  members.Operation("SetText", &InputField::SetText);
  members.Operation("Select", &InputField::Select);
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
  if (textComponent) {
    DirectedText directed = Directed(line.Text());
    textComponent->text = std::move(directed.text);
    textComponent->rightToLeft = directed.rightToLeft;
  }
  if (placeholder) placeholder->SetActive(line.Text().empty());
}

void InputField::OnLateFrame() {
  Selectable::OnLateFrame();
  if (!IsFocused()) return;
  if (Touches::WasPressed() && pressedIn != Time::Steps()) return Deselect();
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
  EditedLine beforeCaret;  // as it is shown: two Arabic letters may join into one
  beforeCaret.Type(JoinArabic(line.Text().substr(0, line.CaretByte())));
  const Rect place = textComponent->CaretPlace(beforeCaret.CaretCharacter());
  caret->gameObject->SetLocalPosition({place.x, place.y, 0});
  caret->gameObject->SetSize({caretWidth, place.height});
  caret->color = letters.color;
  caret->SetEnabled(std::fmod(Time::Real() - typedAt, 1.0) < 0.5);
}
