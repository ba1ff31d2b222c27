/*
 * Turns the start and end of a grant, announced through GiftUI's OnGiftingAction, into a delayed
 * hide and show of this object, by way of its TweenMe when it has one. An object that was already
 * hidden when the grant began is left alone.
 */
#include "rewards/HideOnGifting.h"

#include "engine/world/Tween.h"
#include "rewards/GiftUI.h"
#include "ui/panels/TweenMe.h"

COMPONENT(HideOnGifting, Component) { FIELDS(ShowDelay, HideDelay); }

void HideOnGifting::OnEnabled() {
  reEnable = true;
  panel = gameObject->Get<TweenMe>();
  animator = GiftUI::Instance();
  // It goes on listening while it is hidden, which is how it comes back.
  if (animator) animator->OnGiftingAction.AddOnce(this, &HideOnGifting::OnGifting);
}

void HideOnGifting::OnDestroyed() {
  if (animator) animator->OnGiftingAction.Remove(this, &HideOnGifting::OnGifting);
}

void HideOnGifting::OnGifting(bool on) {
  if (on == isGifting) return;  // one of several gifts
  isGifting = on;
  // Asked at the start only: by the end Hide has normally run, and the answer would keep the
  // object hidden for good.
  if (on) reEnable = gameObject->IsActiveInTree();
  if (!reEnable) return;
  if (on) {
    Tween::Call(HideDelay, Action<>(this, &HideOnGifting::Hide), gameObject);
  } else {
    Tween::Call(ShowDelay, Action<>(this, &HideOnGifting::Show), gameObject);
  }
}

void HideOnGifting::Hide() {
  if (panel) {
    panel->CloseDisable();
  } else {
    gameObject->SetActive(false);
  }
}

void HideOnGifting::Show() {
  if (panel) {
    panel->Show();
  } else {
    gameObject->SetActive(true);
  }
}
