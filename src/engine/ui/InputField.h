#pragma once

#include "engine/input/Typing.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"

// A box that the player writes in. A tap into it gives it the keyboard, one elsewhere takes it away.
class InputField : public Selectable, public TypingTarget {
 public:
  static void Describe(Members<InputField>& members);

  Ref<AnyText> textComponent;
  Ref<GameObject> placeholder;  // seen while the box is empty
  int characterLimit = 0;       // in UTF-16 units; 0 is none
  float caretWidth = 2;
  bool scrolls = false;  // of a line that is longer than its box, the part before the caret is seen
  WidgetEvent<std::string> onValueChanged;
  WidgetEvent<> onSelect;  // the box has got the keyboard

  const std::string& Text() const { return line.Text(); }
  void SetText(const std::string& text);
  bool IsFocused() const { return Typing::Target().Get() == this; }
  void Select();
  void Deselect();

  void OnPointerDown(PointerEvent& event) override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void Type(const std::string& text) override;
  void Press(EditKey key) override;
  void Show();
  void ScrollToCaret();
  void ShowCaret();
  template <class Edit>
  void Change(Edit edit);

  EditedLine line;
  std::string beforeCaret;  // as much as is seen
  Ref<Image> caret;
  double typedAt = 0;
  int64_t pressedIn = -1;
};
