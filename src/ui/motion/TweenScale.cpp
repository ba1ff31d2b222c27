/*
 * Scales an object between two sizes over game time. The public starters differ only in which
 * settings they store first; they meet in Begin, which sets the ends and the clock, and OnFrame
 * carries the tween on until its duration has passed. A new start replaces the running tween
 * together with its callback.
 */
#include "ui/motion/TweenScale.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(TweenScale, Component) {
  FIELDS(from, to, duration, animCurve, showOnEnable);
  members.Operation("StartTween", static_cast<void (TweenScale::*)()>(&TweenScale::StartTween));
}

void TweenScale::OnEnabled() {
  if (showOnEnable) StartTween([] { Log::Message("OnEnable"); });
}

void TweenScale::StartTween(Action<> onComplete) { Begin(from, to, std::move(onComplete)); }

void TweenScale::StartTween(float seconds, Action<> onComplete) {
  // The new duration stays for later tweens as well.
  duration = seconds;
  StartTween(std::move(onComplete));
}

void TweenScale::StartTween(Vector3 first, Vector3 last, float seconds, Action<> onComplete) {
  from = first;
  to = last;
  StartTween(seconds, std::move(onComplete));
}

void TweenScale::ReverseTween(Action<> onComplete) { Begin(to, from, std::move(onComplete)); }

void TweenScale::ReverseTween(float seconds, Action<> onComplete) {
  duration = seconds;
  ReverseTween(std::move(onComplete));
}

void TweenScale::DelayTween(float seconds, Action<> onComplete) {
  callback = std::move(onComplete);
  StartTask(StartLater(seconds));
}

Task<> TweenScale::StartLater(float seconds) {
  co_await Seconds(seconds);
  // Passes a copy, since Begin stores the callback in this same member.
  StartTween(callback);
}

void TweenScale::Begin(Vector3 first, Vector3 last, Action<> onComplete) {
  // Working ends apart from from and to let a reverse run leave those settings as they are.
  start = first;
  end = last;
  callback = std::move(onComplete);
  startTime = Time::Game();
  isTweening = true;
  // Applied at once, so the old scale does not show until the next OnFrame.
  gameObject->SetLocalScale(start);
}

void TweenScale::OnFrame() {
  if (!isTweening) return;
  const float passed = std::min(static_cast<float>(Time::Game() - startTime), duration);
  // A duration of 0 jumps to the end of the curve instead of dividing by zero.
  const float share = duration > 0 ? passed / duration : 1;
  gameObject->SetLocalScale(LerpUnclamped(start, end, animCurve.At(share)));
  if (passed < duration) return;
  // The flag goes down before the call; the other way round, a tween started by the callback would
  // be stopped at once.
  isTweening = false;
  callback();
}
