/*
 * Edits one line of UTF-8 text around a caret counted in bytes. Before and After step over whole
 * characters, so moving and erasing never split one of several bytes.
 */
#include "engine/input/EditedLine.h"

#include "engine/base/Utf16.h"

namespace {

bool IsInside(char byte) { return (byte & 0xC0) == 0x80; }  // of a character with several bytes

}  // namespace

// With "aé", three bytes long, Before(3) skips the inner byte at 2 and gives 1; at the start it
// stays at 0.
size_t EditedLine::Before(size_t place) const {
  if (place == 0) return 0;
  do place--;
  while (place > 0 && IsInside(text[place]));
  return place;
}

size_t EditedLine::After(size_t place) const {
  if (place >= text.size()) return text.size();
  do place++;
  while (place < text.size() && IsInside(text[place]));
  return place;
}

void EditedLine::SetText(const std::string& changed) {
  text = limit > 0 ? Utf16::Cut(changed, 0, limit) : changed;
  caret = text.size();
}

void EditedLine::Type(const std::string& typed) {
  std::string added;
  // The cast matters where char is signed: bytes from 0x80 up would count as negative and be
  // dropped together with the control characters.
  std::copy_if(typed.begin(), typed.end(), std::back_inserter(added),
               [](char byte) { return static_cast<unsigned char>(byte) >= ' '; });
  // With a limit of 10 and 8 units in the text, 2 more fit; a limit lowered below the present
  // length leaves room for none.
  if (limit > 0) added = Utf16::Cut(added, 0, std::max(0, limit - Utf16::Length(text)));
  text.insert(caret, added);
  caret += added.size();
}

void EditedLine::Press(EditKey key) {
  switch (key) {
    case EditKey::Backspace: {
      const size_t from = Before(caret);
      text.erase(from, caret - from);
      caret = from;
      break;
    }
    case EditKey::Delete:
      text.erase(caret, After(caret) - caret);
      break;
    case EditKey::Left:
      caret = Before(caret);
      break;
    case EditKey::Right:
      caret = After(caret);
      break;
    case EditKey::Home:
      caret = 0;
      break;
    case EditKey::End:
      caret = text.size();
      break;
    case EditKey::Enter:
      break;
  }
}

int EditedLine::CaretCharacter() const {
  const auto end = text.begin() + static_cast<ptrdiff_t>(caret);
  return static_cast<int>(std::count_if(text.begin(), end, [](char byte) { return !IsInside(byte); }));
}
