#pragma once

#include "engine/base/Easing.h"
#include "engine/world/WidgetEvent.h"

// How one leg of a way eases on each axis: the share of the way at a share of the time.
struct TweenCurve {
  static void Describe(Members<TweenCurve>& members);
  Curve x = Curve::Line(0, 0, 1, 1), y = x, z = x;
};

using TweenPointReached = WidgetEvent<int>;
using TweenComplete = WidgetEvent<>;

// Moves its object from waypoint to waypoint; each leg takes its share of the time and has its own curves.
class _TweenPosition : public Component {
 public:
  static void Describe(Members<_TweenPosition>& members);

  List<TweenCurve> tweenCurves;
  List<Vector3> waypoints;
  List<float> durations;  // shares of the whole, in the order of travel
  float totalDuration = 0;
  bool deactiveOnEnd = false;
  bool useLocalPosition = false;
  TweenPointReached onReachWaypoint;  // gets the waypoint that comes next
  TweenComplete onTweenComplete;

  // Handlers that are given here stay for all later runs.
  void Tween(List<Vector3> points, bool reverse, float duration, Action<int> onReachPoint, Action<> onComplete);
  void Tween(List<Vector3> points, bool reverse, float duration, Action<int> onReachPoint);
  void Tween(List<Vector3> points, bool reverse, float duration, Action<> onComplete);
  void Tween(bool reverse, float duration, Action<> onComplete);
  void Tween(bool reverse);

 private:
  void OnFrame() override;
  void SetFinalPosition(Vector3 position);
  const TweenCurve& CurveOfLeg() const;
  void BeginLeg();
  void ReachWaypoint();

  bool isTweening = false;
  int durationIndex = 0;
  int tweenDirection = 1;
  double startTime = 0;
  float singlePointDuration = 0;
  Vector3 startPostion, endPosition;
  int currentWaypoint = 0;  // the one that is approached
};
