#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

// Moves its object in its parent's space from point to point, all legs with the same curve. Nothing in the game starts
// it yet.
class TweenPosition : public Component {
 public:
  static void Describe(Members<TweenPosition>& members);

  List<Vector3> points;
  float duration = 0;
  Curve animCurve = Curve::Line(0, 0, 1, 1);

  void Tween(bool reverse, Action<> onComplete);
  void Tween(List<Vector3> way, float seconds, Action<> onComplete);
  void Tween(float seconds, Action<> onComplete);
  void Tween(bool reverse, float seconds, Action<> onComplete);

 private:
  void OnFrame() override;
  void BeginLeg(int from);
  float LegDuration() const;

  int startIndex = 0, endIndex = 0;
  int direction = 1;
  double startTime = 0;
  bool isTweening = false;
  Action<> callback;
};
