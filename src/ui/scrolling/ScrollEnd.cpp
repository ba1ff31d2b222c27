/*
 * Bobs an arrow by a tween from the start on, and hides it whenever OnValueChanged finds the list
 * near its end.
 */
#include "ui/scrolling/ScrollEnd.h"

#include "engine/ui/ScrollView.h"
#include "engine/world/Tween.h"

COMPONENT(ScrollEnd, Component) {
  FIELDS(scrollSign);
  OPERATIONS(OnValueChanged);
}

void ScrollEnd::OnStarted() {
  myScrollBar = gameObject->Get<ScrollView>();
  Tween::Cancel(bobbing);
  const Vector2 up = scrollSign->AnchoredPosition() + Vector2{0, 40};
  bobbing = Tween::MoveAnchored(scrollSign.Get(), up, 0.5f).PingPong(-1);
}

void ScrollEnd::OnDestroyed() { Tween::Cancel(bobbing); }

void ScrollEnd::OnValueChanged() {
  // Until OnStarted has run there is no scroll view to ask.
  if (!myScrollBar) return;
  // The vertical position falls to 0 at the bottom while the horizontal one rises to 1 at the
  // right, hence the opposite comparisons.
  const bool isAtBottom = myScrollBar->vertical && myScrollBar->VerticalPosition() <= 0.05f;
  const bool isAtRight = myScrollBar->horizontal && myScrollBar->HorizontalPosition() >= 0.98f;
  scrollSign->SetActive(!isAtBottom && !isAtRight);
}
