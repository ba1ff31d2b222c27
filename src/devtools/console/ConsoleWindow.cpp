/*
 * Builds the console's list from the table of actions when it is created: a header and a closed
 * panel for each section, with a key for each action. A pressed key runs its action with the text
 * of its field or its fixed argument, then all labels are refreshed. Shortcuts run an action by
 * name, and a separate component shows the latest log lines.
 */
#include "devtools/console/ConsoleWindow.h"

#include "devtools/EnhancedDebugTool.h"
#include "devtools/console/ConsoleAction.h"
#include "engine/ui/InputField.h"

COMPONENT(ConsoleWindow, Component) { FIELDS(list, headerPrefab, panelPrefab, keyPrefab, fieldPrefab, clockPanel); }

COMPONENT(ConsoleShortcut, Component) { OPERATIONS(Run); }
COMPONENT(LogConsole, Component) { FIELDS(lines); }

void ConsoleWindow::OnCreated() {
  for (const ConsoleSection& section : ConsoleSection::All()) {
    AddHeader(section.title);
    GameObject* panel = GameObject::Copy(*panelPrefab, list.Get());
    panel->SetActive(false);
    for (const ConsoleAction& action : section.actions) AddKey(action, panel);
  }
  AddHeader("Clock");
  // The clock's panel already exists, so it is moved to directly behind the header just added,
  // where EventTabItemClick looks for it.
  clockPanel->SetLastSibling();
}

void ConsoleWindow::AddHeader(const std::string& title) {
  const Ref<GameObject> header = GameObject::Copy(*headerPrefab, list.Get());
  header->SetName(title);
  header->GetBelow<AnyText>(Search::InactiveToo)->text = title;
  header->Get<Button>()->onClick.Add([header] { EnhancedDebugTool::Instance()->EventTabItemClick(header); });
}

void ConsoleWindow::AddKey(const ConsoleAction& action, GameObject* panel) {
  GameObject* cell = GameObject::Copy(action.field ? *fieldPrefab : *keyPrefab, panel);
  const Ref<InputField> field = cell->GetBelow<InputField>(Search::InactiveToo);
  // A cell with a field holds its button in a child named Key; without a field the cell is itself
  // the button.
  const Ref<GameObject> key = field ? cell->Find("Key") : Ref<GameObject>(cell);
  key->SetName(action.KeyName());
  if (field) {
    field->gameObject->SetName(action.KeyName() + "Field");
    field->SetText(action.field);
  }
  keys.push_back({&action, key->GetBelow<AnyText>(Search::InactiveToo)});
  key->Get<Button>()->onClick.Add([this, &action, field] {
    ConsoleInput input{field ? field->Text() : action.argument};
    action.Run(input);
    // The effect may have changed the text, so it goes back into the field.
    if (field) field->SetText(input.text);
    ShowLabels();
  });
}

void ConsoleWindow::ShowLabels() {
  for (const Key& key : keys) key.label->text = key.action->Label();
}

void ConsoleShortcut::Run(const std::string& action) { ConsoleAction::Run(action); }

void LogConsole::OnEnabled() { CallLater(this, &LogConsole::ShowLines, 0, 0.5f); }

void LogConsole::ShowLines() {
  constexpr size_t shown = 30;
  const std::vector<Log::Line> all = Log::Lines();
  lines->text.clear();
  // Taking the smaller number keeps the unsigned subtraction from wrapping: 100 lines start at 70,
  // and 12 lines start at 0.
  for (size_t i = all.size() - std::min(shown, all.size()); i < all.size(); i++) {
    lines->text += all[i].text.substr(0, all[i].text.find('\n')) + '\n';
  }
}
