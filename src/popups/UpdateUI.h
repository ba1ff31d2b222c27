#pragma once

#include "core/QivSingleton.h"

class PlaneTweener;
class QivButtonInteractable;

// The panel that asks for an update of the game. Without its close button nothing but the store leads on.
class UpdateUIContent : public Component {
 public:
  static void Describe(Members<UpdateUIContent>& members);

  Ref<QivButtonInteractable> btnClose;
  Ref<PlaneTweener> planeTweener;
  Action<> onClose;

  void Show(bool showCloseButtom = false);
  void Close();
  void ShowStorePage();

 private:
  Task<> CloseWhenNotNeeded();
};

// Asks for an update once in two days, and always when this version may no longer be played.
class UpdateUI : public QivSingletonSafe<UpdateUI> {
 public:
  static void Describe(Members<UpdateUI>& members);

  static constexpr const char* UPDATE_UI_EVENT = "UpdateUI";
  static constexpr float UPDATE_UI_HOURS = 48;
  static constexpr const char* RESOURCE_NAME = "UpdateUIContent";

  Ref<UpdateUIContent> content;

  // The callback runs once the player may go on: at once when there is nothing to ask.
  void Show(const Action<>& callback);
  void Check();

 private:
  static bool IsDue();
};
