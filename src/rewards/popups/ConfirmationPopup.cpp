/*
 * Shows one confirmation at a time and runs the action for the player's answer. Init makes the
 * element if there is none, fills in its texts and keeps both actions; Show and Close then move
 * its panel. The element's buttons come back through the singleton.
 */
#include "rewards/popups/ConfirmationPopup.h"

#include "popups/PopupCanvas.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(ConfirmationPopupElement, Component) {
  FIELDS(headingText, descriptionText, tweener);
  OPERATIONS(OnAcceptButtonPress, OnDeclineButtonPress);
}

void ConfirmationPopupElement::OnAcceptButtonPress() { ConfirmationPopup::Instance()->OnAcceptButtonPress(); }
void ConfirmationPopupElement::OnDeclineButtonPress() { ConfirmationPopup::Instance()->OnDeclineButtonPress(); }

void ConfirmationPopup::CheckIfPopupPresent() {
  // A present element is used again, so a further Init replaces the texts and actions of the one
  // before.
  if (element) return;
  const Ref<GameObject> parent = PopupCanvas::Instance()->gameObject->Find("iPhoneXContainer");
  element = MakePopup(PopUpAssetLoader::GetConfirmationPopup(), parent)->Get<ConfirmationPopupElement>();
}

void ConfirmationPopup::Init(Localization::rowIds heading, Localization::rowIds description, const Action<>& accept,
                             const Action<>& cancel) {
  // Must come first: the lines below, and later Show and Close, use the element without checking
  // it.
  CheckIfPopupPresent();
  element->headingText->Set(TextStrings::Get(heading));
  element->descriptionText->Set(TextStrings::Get(description));
  acceptAction = accept;
  cancelAction = cancel;
}

void ConfirmationPopup::Show() { element->tweener->Show(); }
void ConfirmationPopup::Close() { element->tweener->Close(); }

void ConfirmationPopup::OnAcceptButtonPress() {
  // The action runs while the popup is still open, and closing follows when it returns.
  acceptAction();
  Close();
}

void ConfirmationPopup::OnDeclineButtonPress() {
  cancelAction();
  Close();
}
