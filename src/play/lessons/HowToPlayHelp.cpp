#include "play/lessons/HowToPlayHelp.h"

#include "text/G2UText.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(HowToPlayHelp, Component) {
  members("myTweener", &HowToPlayHelp::myTweener);
  members("birdHelp", &HowToPlayHelp::birdHelp);
  members("howToPlay", &HowToPlayHelp::howToPlay);
  members.Operation("Show", &HowToPlayHelp::Show);
  members.Operation("Close", &HowToPlayHelp::Close);
}

void HowToPlayHelp::OnCreated() {
  QivSingletonSafe::OnCreated();
  myTweener->gameObject->SetActive(false);
}

void HowToPlayHelp::ShowAction(Action<> whenClosed) {
  howToPlay->Refresh();
  birdHelp->SetActive(true);
  onClose = std::move(whenClosed);
  myTweener->Show();
}

void HowToPlayHelp::Close() {
  myTweener->Close([self = Ref<HowToPlayHelp>(this)] {
    if (self) self->onClose();
  });
}

COMPONENT(HowToPlayHelpButton, QivButtonInteractable) {}

void HowToPlayHelpButton::OnClick() {
  QivButtonInteractable::OnClick();
  HowToPlayHelp::Instance()->ShowAction(nullptr);
}
