#pragma once

#include "engine/world/Component.h"

class AnyText;
struct ConsoleAction;

// The sections of the testers' console. Their keys are made from the table of actions when the window is first opened.
class ConsoleWindow : public Component {
 public:
  static void Describe(Members<ConsoleWindow>& members);

 private:
  void OnCreated() override;
  void OnEnabled() override { ShowLabels(); }
  void AddHeader(const std::string& title);
  void AddKey(const ConsoleAction& action, GameObject* panel);
  void ShowLabels();

  struct Key {
    const ConsoleAction* action;
    Ref<AnyText> label;
  };

  Ref<GameObject> list, headerPrefab, panelPrefab, keyPrefab, fieldPrefab, clockPanel;
  std::vector<Key> keys;
};

// A key outside the window that runs an action by its name.
class ConsoleShortcut : public Component {
 public:
  static void Describe(Members<ConsoleShortcut>& members);
  void Run(const std::string& action);
};

// The last lines of the log, over the game.
class LogConsole : public Component {
 public:
  static void Describe(Members<LogConsole>& members);

 private:
  void OnEnabled() override;
  void OnDisabled() override { CancelCalls(); }
  void ShowLines();

  Ref<AnyText> lines;
};
