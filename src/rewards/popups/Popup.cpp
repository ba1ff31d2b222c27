#include "rewards/popups/Popup.h"

#include "ui/panels/PlaneTweener.h"

COMPONENT(Popup, Component) {
  members("tweener", &Popup::tweener);
  members.Operation("Close", &Popup::Close);
  members.Operation("CloseDestroy", &Popup::CloseDestroy);
}

void Popup::Show() { tweener->Show(); }
void Popup::CloseDestroy() { tweener->CloseDestroy(); }
void Popup::Close() { tweener->Close(); }
