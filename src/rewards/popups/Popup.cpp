/*
 * Passes each request to show or close on to the tweener, which must be set.
 */
#include "rewards/popups/Popup.h"

#include "ui/panels/PlaneTweener.h"

COMPONENT(Popup, Component) {
  FIELDS(tweener);
  OPERATIONS(Close, CloseDestroy);
}

void Popup::Show() { tweener->Show(); }
void Popup::CloseDestroy() { tweener->CloseDestroy(); }
void Popup::Close() { tweener->Close(); }
