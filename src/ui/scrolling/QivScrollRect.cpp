/*
 * Routes drags between nested lists and pins a row's copy by scroll position. QivScrollRect picks
 * the receiver when a drag begins and keeps to it until the drag ends. ScrollRectClamp listens to
 * its scroll view while enabled and checks the content's position at each change.
 */
#include "ui/scrolling/QivScrollRect.h"

COMPONENT(QivScrollRect, ScrollView) { FIELDS(Parent); }

void QivScrollRect::OnInitializePotentialDrag(PointerEvent& event) {
  // Both lists get this event, because the direction is known only when the drag begins.
  if (Parent) Parent->OnInitializePotentialDrag(event);
  ScrollView::OnInitializePotentialDrag(event);
}

void QivScrollRect::OnBeginDrag(PointerEvent& event) {
  const float across = std::abs(event.movement.x), along = std::abs(event.movement.y);
  // Equal movement on both axes stays with this list.
  routeToParent = Parent && ((!horizontal && across > along) || (!vertical && across < along));
  routeToParent ? Parent->OnBeginDrag(event) : ScrollView::OnBeginDrag(event);
}

void QivScrollRect::OnDrag(PointerEvent& event) { routeToParent ? Parent->OnDrag(event) : ScrollView::OnDrag(event); }

void QivScrollRect::OnEndDrag(PointerEvent& event) {
  // A drag that began in Parent must also end there; the flag is cleared in the same step.
  std::exchange(routeToParent, false) ? Parent->OnEndDrag(event) : ScrollView::OnEndDrag(event);
}

COMPONENT(ScrollRectClamp, Component) {
  FIELDS(Content, Reference, ScrollViewPort, ClampedButton, ClampingScrollRect, Rank);
}

void ScrollRectClamp::OnStarted() {
  // CheckClamping measures from this height, so the content must not have been scrolled yet.
  ContentStartPosition = Content->AnchoredPosition().y;
  ClampedButton->SetActive(false);
}

void ScrollRectClamp::OnEnabled() { ClampingScrollRect->onValueChanged.Add(this, &ScrollRectClamp::OnScroll); }
void ScrollRectClamp::OnDisabled() { ClampingScrollRect->onValueChanged.Remove(this, &ScrollRectClamp::OnScroll); }

void ScrollRectClamp::CheckClamping() {
  const float ReferenceHeight = Reference->Height() + 10;
  const float NumberOfitems = (ScrollViewPort->Height() + 60) / ReferenceHeight;
  // With a ReferenceHeight of 100 and a viewport of 440, 5 rows fit, and Rank 8 gives the start
  // plus 300. The button then shows below the start plus 360, and beyond the start plus 800 it is
  // left as it is.
  const float ClampPosition = ContentStartPosition + ReferenceHeight * (static_cast<float>(Rank) - NumberOfitems);
  const float y = Content->AnchoredPosition().y;
  if (y > ClampPosition + NumberOfitems * ReferenceHeight) return;
  ClampedButton->SetActive(y < ClampPosition + ReferenceHeight - 40);
}
