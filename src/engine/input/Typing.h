#pragma once

#include <string>

#include "engine/base/Lists.h"
#include "engine/input/EditedLine.h"

// Where typed text goes: the text box with the focus, or the system's keyboard.
class TypingTarget {
 public:
  virtual ~TypingTarget() = default;
  virtual void Type(const std::string& text) = 0;
  virtual void Press(EditKey key) = 0;
};

class Typing {
 public:
  static void SetTarget(Ref<TypingTarget> target);  // none ends it
  static Ref<TypingTarget> Target();

  // What the window or a test reports; it arrives in the next step, in order.
  static void Text(const std::string& text);
  static void Press(EditKey key);

  // For the step.
  static void Deliver();
};

// The keyboard that the system shows over the game, with a line of text. Whoever opened it looks at it from time to
// time; letting go of it closes it.
class SystemKeyboard : public Object, public TypingTarget {
 public:
  // Takes the place of one that is still open. The limit counts UTF-16 units; 0 is none.
  static Shared<SystemKeyboard> Open(const std::string& text = {}, int limit = 0);
  ~SystemKeyboard() override { Close(); }

  const std::string& Text() const { return line.Text(); }
  size_t CaretByte() const { return line.CaretByte(); }
  bool IsActive() const { return active; }
  bool IsDone() const { return done; }  // the player has confirmed the line
  void Close();

 private:
  void Type(const std::string& typed) override { line.Type(typed); }
  void Press(EditKey key) override;

  EditedLine line;
  bool active = true;
  bool done = false;
};
