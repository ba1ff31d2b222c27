/*
 * Carries a dialog from hidden to shown, and passes on the first answer before the closing starts.
 */
#include "ui/dialogs/AnsweringDialog.h"

#include "core/QivLog.h"
#include "engine/world/GameObject.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(AnsweringDialog, Component) { OPERATIONS(ButtonClicked); }

void AnsweringDialog::OnCreated() {
  tweener = gameObject->Get<PlaneTweener>();
  gameObject->SetActive(false);
}

void AnsweringDialog::Activate() {
  gameObject->SetActive(true);
  isAnswered = false;
}

void AnsweringDialog::ButtonClicked(const std::string& text) {
  // The exchange sets the flag and returns its old value, so later presses stop here until
  // Activate clears it.
  if (std::exchange(isAnswered, true)) return;
  QivLog::Dbg("QivDialogUI. Button clicked:" + text);
  Closed.Raise(text);
  tweener->CloseDestroy();
  OnAnswered(text);
}
