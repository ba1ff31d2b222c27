#include "popups/PopupTypeButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/Constants.h"

COMPONENT(PopupTypeButton, QivButtonInteractable) {
  members("myType", &PopupTypeButton::myType);
  members("pivot", &PopupTypeButton::pivot);
}

void PopupTypeButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->Show(myType, {}, pivot);
  if (Constants::Levels::IsMenu() && myType == PopupCanvas::PopupType::SETTING) {
    QivFirebaseAnalytics::SendButtonHit("Settings", "MenuSceneButton");
  }
}
