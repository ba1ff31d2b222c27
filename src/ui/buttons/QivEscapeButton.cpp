/*
 * Signs the button up with QivEscape while it is enabled and answers Escaped with an ordinary tap.
 */
#include "ui/buttons/QivEscapeButton.h"

COMPONENT(QivEscapeButton, QivButtonInteractable) {}

void QivEscapeButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  QivEscape::Instance()->Add(this);
}

void QivEscapeButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  if (QivEscape::HasInstance()) QivEscape::Instance()->Remove(this);
}

void QivEscapeButton::Escaped() {
  // FireClick would also tap a locked button, hence the question first.
  if (IsInteractable()) FireClick();
}
