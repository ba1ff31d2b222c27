#pragma once

#include "core/QivSingleton.h"
#include "engine/ui/Pointer.h"

// Decides who is a tester: the server must say so, and the tester must have switched it on. Either can take it back.
class QivTesterTool : public QivSingletonSafe<QivTesterTool> {
 public:
  static void Describe(Members<QivTesterTool>& members);

  static constexpr const char* PP_KEY_TESTER_STATUS = "QivTesterTool.TesterStatus";

  static bool IsTester();
  // A tester whose console is up, whether its window is open or not.
  static bool IsDebugOnForTester();

  void TogglePlayerAsTester();
  void OnLanguageChanged();
  void OnTesterVerifcationSuccess();
  void OnTesterVerifcationFailed();
  void Save() override;

 private:
  void OnStarted() override;
  void OnFrame() override;

  Ref<GameObject> debugConsole;
  List<std::string> languageSequence;  // choosing these languages in a row toggles
  int testerStatus = 0;
  List<std::string> languageOrder;
  bool isConsoleAllowed = false;
  bool wasMarked = false;
};

// Holding this for some seconds toggles the tester's switch.
class EnableTesterBtn : public Component, public PressHandler {
 public:
  static void Describe(Members<EnableTesterBtn>& members);

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;

 private:
  void OnFrame() override;
  void OnDisabled() override { clicking = false; }

  bool clicking = false;
  float TapDuration = 3;
  float totalDownTime = 0;
};
