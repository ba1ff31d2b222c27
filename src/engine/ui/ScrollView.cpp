/*
 * Scrolls by changing the content's anchored position: under a finger, on request, or by itself in
 * the late frame. ContentRect and WayBack measure in the viewport's space how far an edge has come
 * inside the view; dragging weakens that gap into a rubber pull and Glide springs it shut.
 * OnLateFrame measures the speed during a drag, spends it afterwards, and tells listeners when the
 * normalized position has changed.
 */
#include "engine/ui/ScrollView.h"

#include "engine/ui/ScreenPoints.h"
#include "engine/world/Time.h"

namespace {

constexpr float tolerance = 0.01f;
constexpr float step = static_cast<float>(Time::step);

// The further beyond the edge, the harder it gets; it never comes to a full view.
float Rubber(float beyond, float view) {
  // Guards the division by view. In a view of 100, a pull of 100 shows as about 35.
  if (view <= 0) return 0;
  return (1 - 1 / (std::abs(beyond) * 0.55f / view + 1)) * view * (beyond < 0 ? -1.0f : 1.0f);
}

}  // namespace

COMPONENT(ScrollView, Component) {
  FIELDS(content, viewport, horizontal, vertical, elastic, inertia, decelerationRate, onValueChanged);
  OPERATIONS(StopMovement, SetHorizontalPosition, SetVerticalPosition);
}

Rect ScrollView::ContentRect() const {
  Vector3 corners[4];
  content->WorldCorners(corners);
  const Vector2 low(Port().LocalPoint(corners[0]));
  const Vector2 high(Port().LocalPoint(corners[2]));
  const Rect view = Port().OwnRect();
  const Vector2 pivot = content->Pivot();
  Rect rect{low.x, low.y, high.x - low.x, high.y - low.y};
  // Smaller content is widened around its pivot. In a view from 0 to 100, content from 20 to 80
  // with pivot 0.5 counts as 0 to 100, so it rests in the middle with no gap.
  if (const float room = view.width - rect.width; room > 0) {
    rect.x -= room * pivot.x;
    rect.width = view.width;
  }
  if (const float room = view.height - rect.height; room > 0) {
    rect.y -= room * pivot.y;
    rect.height = view.height;
  }
  return rect;
}

Vector2 ScrollView::WayBack(Vector2 move) const {
  const Rect view = Port().OwnRect();
  const Rect rect = ContentRect();
  const auto back = [](float low, float high, float viewLow, float viewHigh) {
    // Content is at least as long as the view here, so only one side can have a gap. Content from
    // 10 to 210 in a view from 0 to 100 gives -10: back to the left by 10.
    const float gap = std::min(viewLow - low, 0.0f) + std::max(viewHigh - high, 0.0f);
    return std::abs(gap) > tolerance ? gap : 0;
  };
  return {horizontal ? back(rect.x + move.x, rect.Right() + move.x, view.x, view.Right()) : 0,
          vertical ? back(rect.y + move.y, rect.Top() + move.y, view.y, view.Top()) : 0};
}

Vector2 ScrollView::NormalizedPosition() const {
  if (!content) return {};
  const Rect view = Port().OwnRect();
  const Rect rect = ContentRect();
  const auto share = [](float low, float length, float viewLow, float viewLength, float whole) {
    // Content from -50 with length 300 in a view from 0 to 100 gives 50 / 200 = 0.25. Without
    // anything to scroll the division would fail, so a fixed end is given: left or top.
    return length > viewLength + tolerance ? (viewLow - low) / (length - viewLength) : whole;
  };
  return {share(rect.x, rect.width, view.x, view.width, 0), share(rect.y, rect.height, view.y, view.height, 1)};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
  if (!content) return;
  const Rect view = Port().OwnRect();
  const Rect rect = ContentRect();
  const Vector2 hidden = rect.Size() - view.Size();
  // The reverse of NormalizedPosition: where the content's lower left corner must lie for this
  // share of the hidden part to be passed.
  const Vector2 low{view.x - position.x * hidden.x, view.y - position.y * hidden.y};
  StopMovement();
  MoveContent(content->AnchoredPosition() + low - Vector2{rect.x, rect.y});
  // Keeps OnLateFrame from taking this jump for speed if a finger is dragging.
  placeBefore = content->AnchoredPosition();
}

void ScrollView::MoveContent(Vector2 to) {
  const Vector2 now = content->AnchoredPosition();
  const Vector2 allowed{horizontal ? to.x : now.x, vertical ? to.y : now.y};
  if (!(allowed == now)) content->SetAnchoredPosition(allowed);
}

void ScrollView::OnInitializePotentialDrag(PointerEvent& event) {
  // The speed must be read before StopMovement clears it. The dispatcher calls this before the
  // press, so clearing canClick also withholds the press from the object below.
  if (velocity.Length() > fastestToTap) event.canClick = false;
  StopMovement();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (!IsRunning() || !content || !event.camera) return;
  const auto point = LocalPointAt(Port(), event.position, *event.camera);
  if (!point) return;
  pressedAt = *point;
  contentAt = placeBefore = content->AnchoredPosition();
  dragging = true;
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (!dragging || !content || !event.camera) return;
  const auto point = LocalPointAt(Port(), event.position, *event.camera);
  if (!point) return;
  // Counted from where the drag began, not from the last step, so the rubber's resistance does not
  // pile up.
  const Vector2 wanted = contentAt + *point - pressedAt;
  const Vector2 back = WayBack(wanted - content->AnchoredPosition());
  const Vector2 view = Port().Size();
  // Adding back puts the content on its edge; subtracting the weakened gap lets it out again. With
  // back -100 and a view of 100 it ends about 35 beyond the edge, or exactly on it when not
  // elastic.
  MoveContent(wanted + back - (elastic ? Vector2{Rubber(back.x, view.x), Rubber(back.y, view.y)} : Vector2{}));
}

void ScrollView::OnEndDrag(PointerEvent&) { dragging = false; }

void ScrollView::OnDisabled() {
  dragging = false;
  StopMovement();
}

// One axis of the content after a step on its own.
float ScrollView::Glide(float place, float back, float& speed) const {
  if (back != 0 && elastic) {  // swings in like a damped spring
    constexpr float pull = 20;
    const float away = -back;
    const float push = (speed + pull * away) * step;
    // The exact step of a critically damped spring: from rest it nears the edge without passing
    // it. Less than 0.1 away it snaps there, since the decay alone would never arrive.
    const float decay = std::exp(-pull * step);
    speed = (speed - pull * push) * decay;
    const float left = (away + push) * decay;
    if (std::abs(left) < 0.1f) speed = 0;
    return place + back + (std::abs(left) < 0.1f ? 0 : left);
  }
  // The power makes the loss depend on time, not on the number of steps: at a rate of 0.135, a
  // speed of 1000 is 135 after a second.
  speed = inertia ? speed * std::pow(decelerationRate, step) : 0;
  if (std::abs(speed) < 1) speed = 0;
  return place + speed * step;
}

void ScrollView::OnLateFrame() {
  if (!content) return;
  Vector2 place = content->AnchoredPosition();
  if (dragging) {
    const Vector2 speed = (place - placeBefore) / step;
    // Moves only part of the way to the measured speed, so one jerk does not decide the run, and a
    // finger held still lets it fade.
    velocity = inertia ? velocity + (speed - velocity) * (10 * step) : Vector2{};
  } else {
    const Vector2 back = WayBack({});
    place = {Glide(place.x, back.x, velocity.x), Glide(place.y, back.y, velocity.y)};
    // Corrects the planned place before it is set, so content that is not elastic stops at the
    // edge.
    if (!elastic) place += WayBack(place - content->AnchoredPosition());
    MoveContent(place);
  }
  placeBefore = content->AnchoredPosition();
  const Vector2 position = NormalizedPosition();
  // Small changes are compared with the last reported position, so they add up until they are
  // told.
  if ((position - reported).SquaredLength() < 1e-10f) return;
  reported = position;
  onValueChanged.Raise(position);
}
