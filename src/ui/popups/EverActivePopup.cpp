/*
 * Opens and closes a popup through its canvas group and a tween, while the object itself stays
 * active.
 */
#include "ui/popups/EverActivePopup.h"

#include "engine/ui/Canvas.h"
#include "ui/audio/PanelSounds.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/scrolling/TouchScroller.h"

COMPONENT(EverActivePopup, Component) { OPERATIONS(Show, Hide); }

void EverActivePopup::Show() {
  gameObject->Get<PlayPlaneSound>()->PlayPlaneOpen();
  SetVisible(true);
  gameObject->Get<PlaneTweener>()->Show();
  CanTouchScorllerEnable = false;
  isActive = true;
}

void EverActivePopup::OnFrame() {
  // Written in each frame while the popup is open, so that scrolling switched on elsewhere in the
  // meantime is overruled.
  if (isActive) TouchScroller::Enabled = CanTouchScorllerEnable;
}

void EverActivePopup::Hide() {
  // Only the callback makes the popup invisible, so that the closing tween can still be seen.
  gameObject->Get<PlaneTweener>()->CloseWithoutDisable({this, &EverActivePopup::OnClose});
  CanTouchScorllerEnable = true;
  isActive = false;
}

void EverActivePopup::OnClose() {
  SetVisible(false);
  TouchScroller::Enabled = true;
}

void EverActivePopup::SetVisible(bool visible) {
  const Ref<CanvasGroup> group = gameObject->Get<CanvasGroup>();
  group->alpha = visible ? 1 : 0;
  // If it still blocked raycasts, the invisible popup would go on catching touches meant for what
  // lies below.
  group->interactable = group->blocksRaycasts = visible;
}
