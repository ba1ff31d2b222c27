/*
 * Shows and closes the page on how to play, and runs the caller's action once the closing
 * animation is over.
 */
#include "play/lessons/HowToPlayHelp.h"

#include "text/G2UText.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(HowToPlayHelp, Component) {
  FIELDS(myTweener, birdHelp, howToPlay);
  OPERATIONS(Show, Close);
}

void HowToPlayHelp::OnCreated() {
  QivSingletonSafe::OnCreated();
  myTweener->gameObject->SetActive(false);
}

void HowToPlayHelp::ShowAction(Action<> whenClosed) {
  // Refreshed at each opening, before the page slides in.
  howToPlay->Refresh();
  birdHelp->SetActive(true);
  onClose = std::move(whenClosed);
  myTweener->Show();
}

void HowToPlayHelp::Close() {
  // The page may be destroyed while it closes, so the callback holds a reference that it can test.
  myTweener->Close([self = Ref<HowToPlayHelp>(this)] {
    if (self) self->onClose();
  });
}

COMPONENT(HowToPlayHelpButton, QivButtonInteractable) {}

void HowToPlayHelpButton::OnClick() {
  QivButtonInteractable::OnClick();
  HowToPlayHelp::Instance()->ShowAction(nullptr);
}
