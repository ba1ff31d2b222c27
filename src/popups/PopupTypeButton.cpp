/*
 * A click runs the base button's handling, then asks the shared canvas, if there is one, for the
 * popup set in the fields.
 */
#include "popups/PopupTypeButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/Constants.h"

COMPONENT(PopupTypeButton, QivButtonInteractable) { FIELDS(myType, pivot); }

void PopupTypeButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->Show(myType, {}, pivot);
  if (Constants::Levels::IsMenu() && myType == PopupCanvas::PopupType::SETTING) {
    QivFirebaseAnalytics::SendButtonHit("Settings", "MenuSceneButton");
  }
}
