#pragma once

#include <functional>

#include "engine/base/Action.h"
#include "engine/base/Easing.h"
#include "engine/base/Object.h"
#include "engine/world/GameObject.h"

// A change over time, or a call after some. Started by the static functions below; what is added in the same statement
// holds from its first step on:
//   Tween::Move(coin, target, 0.5f).Ease(Easing::OutBack).OnComplete([] { ... });
// The last step delivers exactly the end value, then completion runs once. Tweens go on while their object is inactive
// and vanish without completion when it is destroyed.
class Tween {
 public:
  // The step function gets the value; the object that the tween is bound to may be none.
  static Tween& Value(float from, float to, float seconds, std::function<void(float)> onStep,
                      GameObject* bound = nullptr);
  static Tween& Value(Color from, Color to, float seconds, std::function<void(Color)> onStep,
                      GameObject* bound = nullptr);
  // These begin where the object is when they begin.
  static Tween& Move(GameObject* object, Vector3 to, float seconds);
  static Tween& MoveLocal(GameObject* object, Vector3 to, float seconds);
  static Tween& MoveAnchored(GameObject* object, Vector2 to, float seconds);
  static Tween& MoveTo(GameObject* object, GameObject* movingTarget, float seconds);
  static Tween& MoveAlong(GameObject* object, Vector3 firstControl, Vector3 secondControl, Vector3 to, float seconds);
  static Tween& Scale(GameObject* object, Vector3 to, float seconds);
  // By so many degrees about an axis of its own.
  static Tween& Turn(GameObject* object, Vector3 axis, float degrees, float seconds);
  static Tween& TurnTo(GameObject* object, Vector3 localEuler, float seconds);
  // Calls once after so many seconds of game time, in the next step at the earliest.
  static Tween& Call(float seconds, Action<> call, GameObject* bound = nullptr);

  Tween& Delay(float seconds);
  Tween& RealTime(bool on = true);
  Tween& Ease(Easing kind);
  Tween& Ease(Curve curve);
  Tween& Overshoot(float strength);
  // There and back so many times, -1 for ever.
  Tween& PingPong(int times);
  Tween& OnStart(Action<> call);
  Tween& OnStep(std::function<void(float)> call);  // gets the eased share
  Tween& OnComplete(Action<> call);
  int Id() const { return id; }
  operator int() const { return id; }

  // An id that has ended or never was is harmless. Cancelling leaves values as they are and completes nothing.
  static void Cancel(int id);
  static void Cancel(const GameObject* boundTo);
  static void Pause(int id);
  static void Resume(int id);
  static bool IsRunning(int id);
  static float Elapsed(int id);
  static float Duration(int id);

  static void RunStep();
  static int Count();

 private:
  friend class Component;
  static Tween& Start(GameObject* bound, float seconds);
  void Advance();
  // A component's own calls, which only that component cancels.
  static void CallFor(Component* caller, const Action<>& operation, float seconds, float every);
  static void CancelFor(const Component* caller, const Action<>* operation);

  int id = 0;
  int64_t startedIn = 0;
  Ref<GameObject> bound;
  bool isBound = false;
  const Component* caller = nullptr;
  float every = 0;
  double delay = 0;
  double duration = 0;
  double elapsed = 0;
  int times = 1;
  int passes = 0;
  bool pingPong = false;
  bool real = false;
  bool paused = false;
  bool begun = false;
  bool ended = false;
  Easing easing = Easing::Linear;
  float overshoot = 1;
  Curve curve;
  std::function<void()> begin;
  std::function<void(float)> apply;
  Action<> onStart;
  std::function<void(float)> onStep;
  Action<> onComplete;
};
