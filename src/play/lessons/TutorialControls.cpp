/*
 * Switches a running tutorial to the card on cancelling an aim, and lets a button inside a
 * tutorial use a boost. The switch is spread over frames by a task, while the button passes its
 * press to the boost dialog.
 */
#include "play/lessons/TutorialControls.h"

#include "config/UnlockManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "engine/animation/Animator.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(TutorialAnimController, Component) {
  FIELDS(animCtrl, headerTxt, descriptionTxt);
  OPERATIONS(ChangedTutorial);
}

void TutorialAnimController::ChangedTutorial() { StartTask(Change()); }

Task<> TutorialAnimController::Change() {
  constexpr int cancelAim = 10;
  co_await NextFrame();
  // The play flag stays off until the next frame, so the animator can see it drop before it rises
  // again.
  animCtrl->SetBool(AnimPlayBool, false);
  headerTxt->Set(TextStrings::Get(Localization::ID_TUTORIAL));
  descriptionTxt->Set(TextStrings::Get(Localization::ID_CANCEL_AIM_DESCRIPTION));
  co_await NextFrame();
  // The index is set before the play flag, so that play starts with the right card.
  animCtrl->SetInteger(AnimTutorialIndex, cancelAim);
  animCtrl->SetBool(AnimPlayBool, true);
}

COMPONENT(TutorialBoostButton, QivButtonInteractable) { FIELDS(myBoost); }

void TutorialBoostButton::OnClick() {
  QivButtonInteractable::OnClick();
  // A locked boost or a missing dialog makes the press do nothing more than the base click.
  if (!UnlockManager::Instance()->IsUnlocked(myBoost) || !BoostDialogUI::HasInstance()) return;
  BoostDialogUI::Instance()->BoostButtonPressed(myBoost, gameObject);
}
