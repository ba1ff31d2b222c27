#include "ui/scrolling/TouchScroller.h"

#include "core/QivLog.h"
#include "engine/input/Touches.h"
#include "engine/picture/Screen.h"
#include "engine/world/Time.h"

bool QivTouchInput::IsTouch() { return Touches::IsAny(); }
Vector2 QivTouchInput::GetTouchPosition(int index) { return Touches::All()[index].position; }
Vector2 QivTouchInput::GetTouchDelta(int index) { return Touches::All()[index].movement; }
bool QivTouchInput::IsTouchStart(int index) { return Touches::All()[index].phase == TouchPhase::Began; }
bool QivTouchInput::IsTouchMoved(int index) { return Touches::All()[index].phase == TouchPhase::Moved; }
bool QivTouchInput::IsTouchEnded(int index) { return Touches::All()[index].phase == TouchPhase::Ended; }

namespace {

bool AreSame(Vector2 a, Vector2 b) { return (a - b).SquaredLength() < 1e-10f; }

}  // namespace

COMPONENT(TouchScroller, Component) {
  FIELDS(pivot, width, height, inertiaDuration, scrollSpeedFactor, flipSpeedRatio, minDeltaTime, maxFlipVelocity);
}

COMPONENT(DisableTouchScroller, Component) {}

void TouchScroller::OnFrame() {
  if (!Enabled) return;
  if (QivTouchInput::IsTouch()) {
    Follow();
  } else if (moved && !(scrollVelocity == Vector2())) {
    Glide();
  }
  preFrameScrollPosition = scrollPosition;
}

// A finger that rests ends the drag, and so it flings nothing when it leaves.
void TouchScroller::Follow() {
  scrollVelocity = {};
  if (QivTouchInput::IsTouchMoved(0) && IsInside(QivTouchInput::GetTouchPosition(0))) {
    moved = true;
    preScrollPosition = scrollPosition;
    scrollPosition -= QivTouchInput::GetTouchDelta(0);
    prevTime = Time::Real();
  } else if (QivTouchInput::IsTouchEnded(0) && moved) {
    StartFling();
  } else {
    moved = false;
  }
}

void TouchScroller::StartFling() {
  timeTouchPhaseEnded = Time::Real();
  if (FlipSpeed()) {
    QivLog::Dbg("Flipping X while ending: " + std::to_string(Time::RealDelta()));
    scrollVelocity = (scrollPosition - preFrameScrollPosition) * scrollSpeedFactor * flipSpeedRatio /
                     std::max(minDeltaTime, Time::RealDelta());
    ClampFlipScrollSpeed();
  } else {
    scrollVelocity = (scrollPosition - preScrollPosition) * scrollSpeedFactor /
                     std::max(minDeltaTime, static_cast<float>(Time::Real() - prevTime));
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
