/*
 * Turns the object's height in the viewport into a flag and tells listeners.
 */
#include "ui/objects/MyCamVisibility.h"

#include "core/helpers/QivTween.h"
#include "engine/picture/Camera.h"

COMPONENT(MyCamVisibility, Component) {}

void MyCamVisibility::OnStarted() {
  first = true;
  QivTween::Instance()->DelayFrame(Action<>(this, &MyCamVisibility::Check));
}

void MyCamVisibility::Check() {
  const float height = Camera::Main()->WorldToViewport(gameObject->Position()).y;
  // The screen spans 0 to 1, so this reaches 1.5 screens below and one above.
  ShowMe(height > -1.5f && height < 2);
}

void MyCamVisibility::ShowMe(bool show) {
  if (!first && show == isVisbile) return;
  first = false;
  isVisbile = show;
  VisibilityChanged();
}
