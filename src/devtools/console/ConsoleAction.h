#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "devtools/EnhancedDebugTool.h"
#include "engine/base/Strings.h"

// What a tester has typed beside a key, or what the key passes by itself.
struct ConsoleInput {
  std::string text;

  std::optional<int> Number() const { return ParseWhole<int>(text); }
  int NumberOrZero() const { return Number().value_or(0); }
};

// One key of the testers' console.
struct ConsoleAction {
  const char* name;
  const char* caption;
  void (*effect)(ConsoleInput& input);
  std::string (*state)() = nullptr;  // follows the caption
  const char* field = nullptr;       // what its field holds at first; none has no field
  const char* argument = "";         // of a key without a field
  const char* alias = "";            // a second name for the same

  std::string Label() const { return caption + (state ? state() : ""); }
  std::string KeyName() const { return std::string(name) + argument; }
  // Does nothing for who is no tester.
  void Run(ConsoleInput& input) const;

  // An unknown name throws.
  static void Run(std::string_view name, std::string text = {});
};

struct ConsoleSection {
  const char* title;
  std::vector<ConsoleAction> actions;

  static const std::vector<ConsoleSection>& All();
};

template <auto& flag>
std::string ShowFlag() {
  return BoolText(static_cast<bool>(flag));
}

// A key that flips a switch and shows it.
template <auto& flag>
ConsoleAction ConsoleSwitch(const char* name, const char* caption) {
  return {name, caption, [](ConsoleInput&) { flag = !flag; }, ShowFlag<flag>};
}

template <bool EnhancedDebugTool::*flag>
ConsoleAction OwnConsoleSwitch(const char* name, const char* caption) {
  return {name, caption, [](ConsoleInput&) { (*EnhancedDebugTool::Instance()).*flag ^= true; },
          [] { return std::string(BoolText((*EnhancedDebugTool::Instance()).*flag)); }};
}

// An effect that is one operation of a manager, while that exists.
template <class Manager, auto operation>
void IfThere(ConsoleInput&) {
  if (Manager::HasInstance()) ((*Manager::Instance()).*operation)();
}

std::vector<ConsoleAction> LevelActions();
std::vector<ConsoleAction> PlayActions();
std::vector<ConsoleAction> EconomyActions();
std::vector<ConsoleAction> EventActions();
std::vector<ConsoleAction> PassActions();
std::vector<ConsoleAction> CompanyActions();
std::vector<ConsoleAction> TimeActions();
std::vector<ConsoleAction> DataActions();
std::vector<ConsoleAction> ScreenActions();
std::vector<ConsoleAction> ServiceActions();
