/*
 * Collects typed text and keys and hands them in order to whatever target is set when each one's
 * turn comes. SystemKeyboard is such a target: Open sets it, and Enter, Close or the opening of
 * another one ends it.
 */
#include "engine/input/Typing.h"

#include <variant>

#include "engine/base/ProcessState.h"

namespace {

struct Keyboard {
  Ref<TypingTarget> target;
  std::vector<std::variant<std::string, EditKey>> reports;
};

Static<Keyboard> keyboard;

}  // namespace

void Typing::SetTarget(Ref<TypingTarget> target) { keyboard->target = target; }
Ref<TypingTarget> Typing::Target() { return keyboard->target; }
void Typing::Text(const std::string& text) { keyboard->reports.emplace_back(text); }
void Typing::Press(EditKey key) { keyboard->reports.emplace_back(key); }

void Typing::Deliver() {
  // The queue is emptied first, so what a target reports while it is served waits for the next
  // Deliver.
  for (const auto& report : std::exchange(keyboard->reports, {})) {
    const Ref<TypingTarget> target = keyboard->target;  // a key may end it
    // Without a target the report is dropped, not kept.
    if (!target) continue;
    if (const auto* text = std::get_if<std::string>(&report)) {
      target->Type(*text);
    } else {
      target->Press(std::get<EditKey>(report));
    }
  }
}

Shared<SystemKeyboard> SystemKeyboard::Open(const std::string& text, int limit) {
  if (const auto before = RefCast<SystemKeyboard>(Typing::Target())) before->Close();
  auto keyboard = MakeShared<SystemKeyboard>();
  keyboard->line.limit = limit;
  keyboard->line.SetText(text);
  Typing::SetTarget(keyboard.get());
  return keyboard;
}

void SystemKeyboard::Close() {
  active = false;
  // Another target may have taken over since, and that one must stay.
  if (Typing::Target().Get() == this) Typing::SetTarget(nullptr);
}

void SystemKeyboard::Press(EditKey key) {
  line.Press(key);
  if (key != EditKey::Enter) return;
  done = true;
  Close();
}
