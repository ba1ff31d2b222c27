/*
 * Gathers the sections of the console into one table and runs actions from it, either for a key or
 * by name. Both ways pass the same test for a tester.
 */
#include "devtools/console/ConsoleAction.h"

#include "devtools/QivTesterTool.h"

const std::vector<ConsoleSection>& ConsoleSection::All() {
  // Built at the first call and then kept unchanged, so that the window can hold pointers to its
  // actions.
  static const std::vector<ConsoleSection> sections = {
      {"Levels", LevelActions()},
      {"In a level", PlayActions()},
      {"Coins and gifts", EconomyActions()},
      {"Events", EventActions()},
      {"Passes and offers", PassActions()},
      {"Clans and contests", CompanyActions()},
      {"Days", TimeActions()},
      {"Scenes and data", DataActions()},
      {"Settings and screens", ScreenActions()},
      {"Outside services", ServiceActions()},
  };
  return sections;
}

void ConsoleAction::Run(ConsoleInput& input) const {
  if (QivTesterTool::IsTester()) effect(input);
}

void ConsoleAction::Run(std::string_view name, std::string text) {
  ConsoleInput input{std::move(text)};
  for (const ConsoleSection& section : ConsoleSection::All()) {
    for (const ConsoleAction& action : section.actions) {
      // The first match wins. Whatever the effect writes into the input is dropped here.
      if (action.name == name || action.alias == name) return action.Run(input);
    }
  }
  throw std::invalid_argument("The console has no action " + std::string(name));
}
