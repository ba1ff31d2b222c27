#include "ui/scrolling/TouchScroller.h"

#include "core/QivLog.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/world/Time.h"

bool QivTouchInput::IsTouch() { return Touches::IsAny(); }
Vector2 QivTouchInput::GetTouchPosition(int index) { return Touches::All()[index].position; }
Vector2 QivTouchInput::GetTouchDelta(int index) { return Touches::All()[index].movement; }
bool QivTouchInput::IsTouchStart(int index) { return Touches::All()[index].phase == TouchPhase::Began; }
bool QivTouchInput::IsTouchMoved(int index) { return Touches::All()[index].phase == TouchPhase::Moved; }
bool QivTouchInput::IsTouchEnded(int index) { return Touches::All()[index].phase == TouchPhase::Ended; }

namespace {

bool AreSame(Vector2 a, Vector2 b) { return (a - b).SquaredLength() < 1e-10f; }

// What lies under the finger stays there on every screen.
Vector2 WayOfFinger() {
  const Camera& camera = *Camera::Main();
  const Vector2 now = QivTouchInput::GetTouchPosition(0), before = now - QivTouchInput::GetTouchDelta(0);
  return Vector2(camera.ScreenToWorld(now) - camera.ScreenToWorld(before)) * 100;
}

}  // namespace

COMPONENT(TouchScroller, Component) {
  FIELDS(pivot, width, height, inertiaDuration, scrollSpeedFactor, flipSpeedRatio, minDeltaTime, maxFlipVelocity);
}

COMPONENT(DisableTouchScroller, Component) {}

COMPONENT(TouchScrolled, Component) { FIELDS(scroller); }

void TouchScroller::OnFrame() {
  if (!Enabled) return;
  if (QivTouchInput::IsTouch()) {
    Follow();
  } else if (moved && !(scrollVelocity == Vector2())) {
    Glide();
  }
  preFrameScrollPosition = scrollPosition;
}

// A finger that rests ends the drag, and so it flings nothing when it leaves. One step without news is no rest yet.
void TouchScroller::Follow() {
  constexpr double rest = 1.5 * Time::step;
  scrollVelocity = {};
  const bool isDragging = QivTouchInput::IsTouchMoved(0) && IsInside(QivTouchInput::GetTouchPosition(0));
  if (isDragging && !std::exchange(moved, true)) recent.clear();
  recent.emplace_back(Time::Real(), scrollPosition);
  if (recent.size() > 5) recent.pop_front();
  if (isDragging) {
    preScrollPosition = scrollPosition;
    scrollPosition -= WayOfFinger();
    prevTime = Time::Real();
  } else if (QivTouchInput::IsTouchEnded(0) && moved) {
    StartFling();
  } else if (Time::Real() - prevTime > rest) {
    moved = false;
  }
}

// The last report of a finger may bring only a bit of a step's way, so that several steps tell its speed.
void TouchScroller::StartFling() {
  timeTouchPhaseEnded = Time::Real();
  if (FlipSpeed()) {
    QivLog::Dbg("Flipping X while ending: " + std::to_string(Time::RealDelta()));
    scrollVelocity = (scrollPosition - preFrameScrollPosition) * scrollSpeedFactor * flipSpeedRatio /
                     std::max(minDeltaTime, Time::RealDelta());
    ClampFlipScrollSpeed();
  } else {
    const auto& [since, from] = recent.front();
    scrollVelocity =
        (scrollPosition - from) * scrollSpeedFactor / std::max(minDeltaTime, static_cast<float>(Time::Real() - since));
  }
}

void TouchScroller::Glide() {
  const float t = static_cast<float>(Time::Real() - timeTouchPhaseEnded) / inertiaDuration;
  scrollVelocity = scrollVelocity * (1 - Clamp01(t));
  if (FlipSpeed()) {
    scrollVelocity = scrollVelocity * -flipSpeedRatio;
    ClampFlipScrollSpeed();
  }
  preScrollPosition = scrollPosition;
  scrollPosition += scrollVelocity * Time::RealDelta();
  if (t < 1) return;
  moved = false;
  scrollVelocity = {};
}

void TouchScroller::ClampFlipScrollSpeed() {
  for (float* speed : {&scrollVelocity.x, &scrollVelocity.y}) {
    *speed = std::clamp(*speed, -maxFlipVelocity, maxFlipVelocity);
  }
}

bool TouchScroller::IsInside(Vector2 touch) const {
  const Rect area{pivot.x, pivot.y, width, height};
  const auto screenWidth = static_cast<float>(Screen::Width()), screenHeight = static_cast<float>(Screen::Height());
  return area.Contains({touch.x / screenWidth, 1 - touch.y / screenHeight});
}

// The owner has put the position back to where it was before the last move of the scroller's own.
bool TouchScroller::FlipSpeed() const {
  return EnableFlip && AreSame(scrollPosition, preScrollPosition) &&
         !AreSame(preScrollPosition, preFrameScrollPosition);
}

// A swipe to the side moves nothing that could be stopped.
void TouchScrolled::OnInitializePotentialDrag(PointerEvent& event) {
  const float speed = std::abs(scroller->ScrollVelocity().y);
  if (TouchScroller::Enabled && speed > ScrollView::fastestToTap) event.canClick = false;
}
