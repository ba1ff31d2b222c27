#pragma once

#include "engine/base/Easing.h"
#include "engine/world/Component.h"

// Scales its object along a curve, which may swing beyond both ends. Nothing in the game calls ReverseTween or
// DelayTween yet.
class TweenScale : public Component {
 public:
  static void Describe(Members<TweenScale>& members);

  Vector3 from, to;
  float duration = 0.5f;
  Curve animCurve = Curve::Line(0, 0, 1, 1);
  bool showOnEnable = false;

  void StartTween() { StartTween(nullptr); }
  void StartTween(Action<> onComplete);
  void StartTween(float seconds, Action<> onComplete);
  void StartTween(Vector3 first, Vector3 last, float seconds, Action<> onComplete);
  void ReverseTween(Action<> onComplete);
  void ReverseTween(float seconds, Action<> onComplete);
  void DelayTween(float seconds, Action<> onComplete);
  bool IsTweening() const { return isTweening; }

 private:
  void OnEnabled() override;
  void OnFrame() override;
  void Begin(Vector3 first, Vector3 last, Action<> onComplete);
  Task<> StartLater(float seconds);

  Vector3 start, end;
  double startTime = 0;
  bool isTweening = false;
  Action<> callback;
};
