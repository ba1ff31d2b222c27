/*
 * Walks an object through a list of points, one leg between neighbours at a time. The overloads
 * store their settings and end in the first Tween, which places the object and starts the clock;
 * OnFrame then does the moving and calls back after the last leg.
 */
#include "ui/motion/TweenPosition.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(TweenPosition, Component) { FIELDS(points, duration, animCurve); }

void TweenPosition::Tween(bool reverse, Action<> onComplete) {
  // With fewer than two points nothing moves and onComplete is not called. This also keeps the
  // divisor in LegDuration at 1 or more.
  if (points.Count() < 2) return;
  callback = std::move(onComplete);
  direction = reverse ? -1 : 1;
  BeginLeg(reverse ? points.Count() - 1 : 0);
  gameObject->SetLocalPosition(points[startIndex]);
  isTweening = true;
}

void TweenPosition::Tween(List<Vector3> way, float seconds, Action<> onComplete) {
  points = std::move(way);
  Tween(seconds, std::move(onComplete));
}

void TweenPosition::Tween(float seconds, Action<> onComplete) { Tween(false, seconds, std::move(onComplete)); }

void TweenPosition::Tween(bool reverse, float seconds, Action<> onComplete) {
  duration = seconds;
  Tween(reverse, std::move(onComplete));
}

void TweenPosition::BeginLeg(int from) {
  startIndex = from;
  endIndex = from + direction;
  startTime = Time::Game();
}

// The time is shared by pairs of points, so that a way of three or more takes longer than its duration.
float TweenPosition::LegDuration() const { return duration / static_cast<float>(points.Count() / 2); }

void TweenPosition::OnFrame() {
  if (!isTweening) return;
  // Four points and a duration of 2 make 1 second a leg, so the three legs take 3 seconds.
  const float whole = LegDuration();
  const float passed = std::min(static_cast<float>(Time::Game() - startTime), whole);
  const float share = whole > 0 ? passed / whole : 1;
  gameObject->SetLocalPosition(LerpUnclamped(points[startIndex], points[endIndex], animCurve.At(share)));
  if (passed < whole) return;
  // The next leg is set up first and then checked: after the last of three points endIndex is 3,
  // or -1 in reverse, and the way is over.
  BeginLeg(endIndex);
  if (endIndex >= 0 && endIndex < points.Count()) return;
  isTweening = false;
  callback();
}
