/*
 * Moves an object along a list of points, one leg at a time. A Tween call stores the points,
 * stands the object on the first one and aims at the second; OnFrame then eases each axis until
 * the leg's time is up, and ReachWaypoint either begins the next leg or ends the run. The list
 * needs at least two points, and durations and tweenCurves an entry for each leg.
 */
#include "ui/motion/_TweenPosition.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

void TweenCurve::Describe(Members<TweenCurve>& members) {
  members("x", &TweenCurve::x);
  members("y", &TweenCurve::y);
  members("z", &TweenCurve::z);
}

COMPONENT(_TweenPosition, Component) {
  FIELDS(tweenCurves, waypoints, durations, totalDuration, deactiveOnEnd, useLocalPosition, onReachWaypoint,
         onTweenComplete);
  members.Operation("Tween", static_cast<void (_TweenPosition::*)(bool)>(&_TweenPosition::Tween));
}

void _TweenPosition::Tween(List<Vector3> points, bool reverse, float duration, Action<int> onReachPoint,
                           Action<> onComplete) {
  if (onReachPoint) onReachWaypoint.Add(onReachPoint);
  if (onComplete) onTweenComplete.Add(onComplete);
  waypoints = std::move(points);
  totalDuration = duration;
  durationIndex = 0;
  tweenDirection = reverse ? -1 : 1;
  currentWaypoint = reverse ? waypoints.Count() - 1 : 0;
  // The run starts on this point, so the target is moved one step on before BeginLeg reads it.
  startPostion = waypoints[currentWaypoint];
  currentWaypoint += tweenDirection;
  BeginLeg();
  SetFinalPosition(startPostion);
  isTweening = true;
}

void _TweenPosition::Tween(List<Vector3> points, bool reverse, float duration, Action<int> onReachPoint) {
  Tween(std::move(points), reverse, duration, std::move(onReachPoint), nullptr);
}

void _TweenPosition::Tween(List<Vector3> points, bool reverse, float duration, Action<> onComplete) {
  Tween(std::move(points), reverse, duration, nullptr, std::move(onComplete));
}

void _TweenPosition::Tween(bool reverse, float duration, Action<> onComplete) {
  // The points are passed as a copy, so the stored list can be assigned again. The duration given
  // here replaces totalDuration, which a later Tween(bool) uses.
  Tween(waypoints, reverse, duration, nullptr, std::move(onComplete));
}

void _TweenPosition::Tween(bool reverse) { Tween(waypoints, reverse, totalDuration, nullptr, nullptr); }

void _TweenPosition::BeginLeg() {
  endPosition = waypoints[currentWaypoint];
  // With a total of 2 and durations of 0.25 and 0.75, the legs take 0.5 and 1.5, in that order
  // backwards too.
  singlePointDuration = totalDuration * durations[durationIndex];
  startTime = Time::Game();
}

// A leg keeps its curves when it is gone backwards.
const TweenCurve& _TweenPosition::CurveOfLeg() const {
  // Between waypoints 1 and 2 it is curve 1 both ways: forwards 2 is approached and 2 - 1 = 1,
  // backwards 1 is approached.
  return tweenCurves[tweenDirection > 0 ? currentWaypoint - 1 : currentWaypoint];
}

void _TweenPosition::OnFrame() {
  if (!isTweening) return;
  const float passed = std::min(static_cast<float>(Time::Game() - startTime), singlePointDuration);
  // A leg without length in time counts as finished, which also avoids a division by zero.
  const float share = singlePointDuration > 0 ? passed / singlePointDuration : 1;
  const TweenCurve& curve = CurveOfLeg();
  const Vector3 way = endPosition - startPostion;
  SetFinalPosition(startPostion +
                   Vector3{way.x * curve.x.At(share), way.y * curve.y.At(share), way.z * curve.z.At(share)});
  if (passed >= singlePointDuration) ReachWaypoint();
}

void _TweenPosition::ReachWaypoint() {
  startPostion = waypoints[currentWaypoint];
  currentWaypoint += tweenDirection;
  if (currentWaypoint < 0 || currentWaypoint >= waypoints.Count()) {
    // Cleared before the event, so that a handler can start another run.
    isTweening = false;
    onTweenComplete.Raise();
    gameObject->SetActive(!deactiveOnEnd);
    return;
  }
  onReachWaypoint.Raise(currentWaypoint);
  durationIndex++;
  BeginLeg();
}

void _TweenPosition::SetFinalPosition(Vector3 position) {
  if (useLocalPosition) {
    gameObject->SetLocalPosition(position);
  } else {
    gameObject->SetPosition(position);
  }
}
