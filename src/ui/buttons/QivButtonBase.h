#pragma once

#include "engine/world/Component.h"

class Button;

// Beside a button widget: plays the tap sound, then runs what code has attached.
class QivButtonBase : public Component {
 public:
  static void Describe(Members<QivButtonBase>& members);

  Ref<Button> button;  // the one on the same object

  virtual void OnClick();
  void AddOnClick(const Action<>& action);
  // Of several equal ones the first goes.
  void RemoveOnClick(const Action<>& action) { dynamicActions.Remove(action); }

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void FindButton();

 private:
  List<Action<>> dynamicActions;
};

// A button that takes no second tap for a moment, so that nothing is bought twice.
class QivButtonInteractable : public QivButtonBase {
 public:
  static void Describe(Members<QivButtonInteractable>& members);

  float time = 0.5f;  // of real time

  void OnClick() override;
  bool IsInteractable() const;
  void SetInteractable(bool interactable);
  // Taps it for the player, also while it takes no taps.
  void FireClick();

 protected:
  void OnEnabled() override;
};
