#pragma once

#include <string>

enum class EditKey { Backspace, Delete, Left, Right, Home, End, Enter };

// A line of text with a caret, as the player types it.
class EditedLine {
 public:
  int limit = 0;  // in UTF-16 units; 0 is none

  const std::string& Text() const { return text; }
  // The caret goes to its end.
  void SetText(const std::string& changed);
  // What goes beyond the limit is left out.
  void Type(const std::string& typed);
  void Press(EditKey key);
  int CaretCharacter() const;  // how many characters stand before the caret
  size_t CaretByte() const { return caret; }

 private:
  size_t Before(size_t place) const;
  size_t After(size_t place) const;

  std::string text;
  size_t caret = 0;  // in bytes
};
