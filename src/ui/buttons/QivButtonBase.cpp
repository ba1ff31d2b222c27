/*
 * Turns a tap on a button widget into a click sound and then runs the attached actions in the
 * order they were added. The widget's event reaches OnClick only while the component is enabled.
 * FireClick raises the same event, so a tap made by code takes the same path.
 */
#include "ui/buttons/QivButtonBase.h"

#include "core/helpers/QivTween.h"
#include "engine/ui/Button.h"
#include "engine/world/Time.h"
#include "ui/audio/BaseManager.h"

namespace {

// A tap is one click, also when the button that takes it taps another one.
void PlayClick() {
  static Static<double> last;  // real time
  // The sound is left out when the stored time equals the present one, as for a tap passed on in
  // the same moment.
  if (std::exchange(*last, Time::Real()) != Time::Real()) BaseManager::PlayClip(&BaseManager::SFXUI::button, 0.5f);
}

}  // namespace

COMPONENT(QivButtonBase, Component) {}

COMPONENT(QivButtonInteractable, QivButtonBase) {
  FIELDS(time);
  OPERATIONS(SetInteractable, FireClick);
}

void QivButtonBase::FindButton() {
  if (!button) button = gameObject->Get<Button>();
}

void QivButtonBase::OnCreated() { FindButton(); }

void QivButtonBase::OnEnabled() {
  FindButton();
  if (button) {
    button->onClick.Add(this, &QivButtonBase::OnClick);
  } else {
    QivLog::Error(gameObject->Name() + " - please attach button");
  }
}

void QivButtonBase::OnDisabled() {
  // Pairs with the Add in OnEnabled; otherwise a button hidden and shown again would react twice
  // to one tap.
  if (button) button->onClick.Remove(this, &QivButtonBase::OnClick);
}

void QivButtonBase::AddOnClick(const Action<>& action) {
  // Empty actions are kept out because OnClick calls each one without a check.
  if (action) dynamicActions.push_back(action);
}

void QivButtonBase::OnClick() {
  PlayClick();
  // An action added during the tap waits for the next one; an action removed during it still runs
  // this time.
  const auto actions = dynamicActions;  // a tap may change the list
  for (const Action<>& action : actions) action();
}

void QivButtonInteractable::OnEnabled() {
  QivButtonBase::OnEnabled();
  // Enabling undoes an earlier lock, so whoever wants the button locked must do it afterwards.
  SetInteractable(true);
}

void QivButtonInteractable::OnClick() {
  QivButtonBase::OnClick();
  // The pause begins after the actions have run, and is left out when there is no QivTween.
  if (QivTween::HasInstance()) QivTween::Instance()->ButtonInteractable(button, time);
}

bool QivButtonInteractable::IsInteractable() const { return button && button->interactable && !button->IsResting(); }

void QivButtonInteractable::SetInteractable(bool interactable) {
  if (button) button->interactable = interactable;
}

void QivButtonInteractable::FireClick() { button->onClick.Raise(); }
