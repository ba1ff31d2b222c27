/*
 * Creates tweens, keeps them in the order they were started and moves them on in RunStep. A
 * starting function registers its tween at once and stores closures in it: begin reads the start
 * value once any delay is over, and apply writes the value for a share of the way. Ending a tween
 * only sets a flag, and RunStep removes flagged tweens after its walk, so callbacks may start and
 * cancel tweens freely. Time has to count a new step before RunStep moves tweens started in the
 * last one.
 */
#include "engine/world/Tween.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Threads.h"
#include "engine/world/Time.h"

namespace {

// Absorbs rounding in summed steps, so that sixty steps of 1/60 s finish one second without
// needing a sixty-first.
constexpr double tolerance = 1e-6;

struct Tweens {
  // Owns the tweens. Each has its own allocation, so the pointers in byId and the references
  // handed out stay valid when the vector grows.
  std::vector<std::unique_ptr<Tween>> inOrder;
  std::unordered_map<int, Tween*> byId;
  int lastId = 0;
};

Static<Tweens> tweens;

Tween* Find(int id) {
  const auto found = tweens->byId.find(id);
  return found == tweens->byId.end() ? nullptr : found->second;
}

}  // namespace

Tween& Tween::Start(GameObject* bound, float seconds) {
  Threads::MustBeMain();
  Tween& tween = *tweens->inOrder.emplace_back(std::make_unique<Tween>());
  // Ids count up from 1, so 0 finds nothing.
  tween.id = ++tweens->lastId;
  tween.startedIn = Time::Steps();
  tween.bound = bound;
  // Tells a tween that never had an object from one whose object is gone; RunStep ends only the
  // latter.
  tween.isBound = bound != nullptr;
  tween.duration = std::max(seconds, 0.0f);
  tweens->byId[tween.id] = &tween;
  return tween;
}

Tween& Tween::Value(float from, float to, float seconds, std::function<void(float)> onStep, GameObject* bound) {
  Tween& tween = Start(bound, seconds);
  // At 1 the end value is passed on as it is, since from + (to - from) can miss it by rounding.
  tween.apply = [=, onStep = std::move(onStep)](float t) { onStep(t == 1 ? to : from + (to - from) * t); };
  return tween;
}

Tween& Tween::Value(Color from, Color to, float seconds, std::function<void(Color)> onStep, GameObject* bound) {
  Tween& tween = Start(bound, seconds);
  tween.apply = [=, onStep = std::move(onStep)](float t) { onStep(t == 1 ? to : Color::Lerp(from, to, t)); };
  return tween;
}

namespace {

// A tween from the value that the object has when it begins.
template <class T, class Read, class Apply>
void FromPresent(GameObject* object, T to, std::function<void()>& begin, std::function<void(float)>& apply, Read read,
                 Apply write) {
  // Shared because begin writes the start value and apply, a separate closure, reads it in later
  // steps.
  auto from = std::make_shared<T>();
  const Ref<GameObject> target = object;
  begin = [=] { *from = read(*target); };
  apply = [=](float t) { write(*target, t == 1 ? to : T(*from + (to - *from) * t)); };
}

}  // namespace

Tween& Tween::Move(GameObject* object, Vector3 to, float seconds) {
  Tween& tween = Start(object, seconds);
  FromPresent(
      object, to, tween.begin, tween.apply, [](GameObject& o) { return o.Position(); },
      [](GameObject& o, Vector3 p) { o.SetPosition(p); });
  return tween;
}

Tween& Tween::MoveLocal(GameObject* object, Vector3 to, float seconds) {
  Tween& tween = Start(object, seconds);
  FromPresent(
      object, to, tween.begin, tween.apply, [](GameObject& o) { return o.LocalPosition(); },
      [](GameObject& o, Vector3 p) { o.SetLocalPosition(p); });
  return tween;
}

Tween& Tween::MoveAnchored(GameObject* object, Vector2 to, float seconds) {
  Tween& tween = Start(object, seconds);
  FromPresent(
      object, to, tween.begin, tween.apply, [](GameObject& o) { return o.AnchoredPosition(); },
      [](GameObject& o, Vector2 p) { o.SetAnchoredPosition(p); });
  return tween;
}

Tween& Tween::Scale(GameObject* object, Vector3 to, float seconds) {
  Tween& tween = Start(object, seconds);
  FromPresent(
      object, to, tween.begin, tween.apply, [](GameObject& o) { return o.LocalScale(); },
      [](GameObject& o, Vector3 s) { o.SetLocalScale(s); });
  return tween;
}

Tween& Tween::MoveTo(GameObject* object, GameObject* movingTarget, float seconds) {
  Tween& tween = Start(object, seconds);
  auto from = std::make_shared<Vector3>();
  // Filled at once, so there is an end point even if the target vanishes before the first step.
  auto to = std::make_shared<Vector3>(movingTarget->Position());
  const Ref<GameObject> moved = object;
  const Ref<GameObject> target = movingTarget;
  tween.begin = [=] { *from = moved->Position(); };
  tween.apply = [=](float t) {
    if (target) *to = target->Position();  // a target that vanished is reached where it was last
    moved->SetPosition(t == 1 ? *to : LerpUnclamped(*from, *to, t));
  };
  return tween;
}

Tween& Tween::MoveAlong(GameObject* object, Vector3 firstControl, Vector3 secondControl, Vector3 to, float seconds) {
  Tween& tween = Start(object, seconds);
  auto from = std::make_shared<Vector3>();
  const Ref<GameObject> moved = object;
  tween.begin = [=] { *from = moved->Position(); };
  tween.apply = [=](float t) { moved->SetPosition(t == 1 ? to : Bezier(*from, firstControl, secondControl, to, t)); };
  return tween;
}

Tween& Tween::Turn(GameObject* object, Vector3 axis, float degrees, float seconds) {
  Tween& tween = Start(object, seconds);
  auto from = std::make_shared<Quaternion>();
  const Ref<GameObject> turned = object;
  tween.begin = [=] { *from = turned->LocalRotation(); };
  // Worked out from the start rotation each time, so errors do not add up and turns beyond 360
  // degrees work: 720 degrees at share 0.5 is one full turn.
  tween.apply = [=](float t) { turned->SetLocalRotation(*from * Quaternion::AngleAxis(degrees * t, axis)); };
  return tween;
}

Tween& Tween::TurnTo(GameObject* object, Vector3 localEuler, float seconds) {
  Tween& tween = Start(object, seconds);
  auto from = std::make_shared<Vector3>();
  const Ref<GameObject> turned = object;
  tween.begin = [=] {
    *from = turned->LocalEuler();
    // Moves the start by whole turns to within 180 degrees of the end. From 350 to 10 the
    // remainder is -20, so the start becomes -10 and the turn covers 20 degrees instead of 340.
    const auto nearest = [](float& start, float end) { start = end + std::remainder(start - end, 360.0f); };
    nearest(from->x, localEuler.x);
    nearest(from->y, localEuler.y);
    nearest(from->z, localEuler.z);
  };
  tween.apply = [=](float t) { turned->SetLocalEuler(t == 1 ? localEuler : LerpUnclamped(*from, localEuler, t)); };
  return tween;
}

Tween& Tween::Call(float seconds, Action<> call, GameObject* bound) {
  Tween& tween = Start(bound, seconds);
  // There is no apply: the duration is only the wait before completion.
  tween.onComplete = std::move(call);
  return tween;
}

Tween& Tween::Delay(float seconds) { return delay = std::max(seconds, 0.0f), *this; }
Tween& Tween::RealTime(bool on) { return real = on, *this; }
Tween& Tween::Ease(Easing kind) { return easing = kind, *this; }
Tween& Tween::Ease(Curve by) { return curve = std::move(by), *this; }
Tween& Tween::Overshoot(float strength) { return overshoot = strength, *this; }
// A round is two passes, so 3 becomes 6. -1 becomes -2, and any negative count runs without end.
Tween& Tween::PingPong(int count) { return times = count * 2, pingPong = true, *this; }
Tween& Tween::OnStart(Action<> call) { return onStart = std::move(call), *this; }
Tween& Tween::OnStep(std::function<void(float)> call) { return onStep = std::move(call), *this; }
Tween& Tween::OnComplete(Action<> call) { return onComplete = std::move(call), *this; }

void Tween::Cancel(int id) {
  // Only flagged, as this may be called from a callback while RunStep walks the list.
  if (Tween* tween = Find(id)) tween->ended = true;
}

void Tween::Cancel(const GameObject* boundTo) {
  for (const auto& tween : tweens->inOrder) {
    // Calls that belong to a component are left alone; CancelFor ends those.
    if (tween->isBound && !tween->caller && tween->bound.Get() == boundTo) tween->ended = true;
  }
}

void Tween::Pause(int id) {
  if (Tween* tween = Find(id)) tween->paused = true;
}

void Tween::Resume(int id) {
  if (Tween* tween = Find(id)) tween->paused = false;
}

bool Tween::IsRunning(int id) {
  const Tween* tween = Find(id);
  // An ended tween can still be found until RunStep removes it. A paused one counts as running.
  return tween && !tween->ended;
}

float Tween::Elapsed(int id) {
  const Tween* tween = Find(id);
  return tween ? static_cast<float>(tween->elapsed) : 0;
}

float Tween::Duration(int id) {
  const Tween* tween = Find(id);
  return tween ? static_cast<float>(tween->duration) : 0;
}

// An error in one of a tween's callbacks ends that callback only.
template <class F>
static void Guarded(F call) {
  try {
    call();
  } catch (const std::exception& error) {
    Log::Exception(error, "a tween");
  }
}

void Tween::Advance() {
  double passed = real ? Time::RealDelta() : Time::Delta();
  if (delay > 0) {
    delay -= passed;
    if (delay > tolerance) return;
    // What the step has left after the delay counts for the tween: 0.010 s of delay in a step of
    // 0.016 s leaves 0.006 s.
    passed = std::max(-delay, 0.0);
    delay = 0;
  }
  if (!begun) {
    // Set before the callbacks, so that they run once even if one throws.
    begun = true;
    // The start value is read before onStart, so a move made there does not change where the tween
    // starts from.
    if (begin) Guarded(begin);
    Guarded(onStart);
    // onStart may have cancelled this tween.
    if (ended) return;
  }
  elapsed += passed;
  // Also true at once for duration 0, which keeps the division below from dividing by zero.
  const bool last = elapsed >= duration - tolerance;
  const float time = last ? 1 : static_cast<float>(elapsed / duration);
  // Odd passes run backwards, so a full round ends at share 0.
  const float there = pingPong && passes % 2 == 1 ? 1 - time : time;
  // A curve goes before the easing and is asked even at the end, so its own last value counts. An
  // easing is skipped in the last step to give exactly 0 or 1.
  const float share = !curve.IsEmpty() ? curve.At(there) : last ? there : ::Ease(easing, there, overshoot);
  if (apply) Guarded([&] { apply(share); });
  if (onStep && !ended) Guarded([&] { onStep(share); });
  if (!last || ended) return;
  passes++;
  if (every > 0) {
    // A repeating call keeps the surplus, so late steps do not add up: 1.01 s of a 1 s wait leaves
    // 0.01 s. The first wait may differ from the later ones. It does not end here, and completion
    // runs each time.
    elapsed -= duration;
    duration = every;
  } else if (times < 0 || passes < times) {
    // The surplus goes into the next pass. The lower bound matters when the pass ended within the
    // tolerance, just short of its duration. Completion waits for the last pass.
    elapsed = std::clamp(elapsed - duration, 0.0, duration);
    return;
  } else {
    // Set before completion, so IsRunning is already false inside that callback.
    ended = true;
  }
  const Action<> completion = onComplete;  // stays whole when it cancels its own tween
  Guarded(completion);
}

void Tween::RunStep() {
  // Callbacks may add tweens and make the vector reallocate, hence the fixed count and the index
  // instead of iterators.
  const size_t count = tweens->inOrder.size();
  for (size_t i = 0; i < count; i++) {
    Tween& tween = *tweens->inOrder[i];
    // Checked before Advance, because the closures use the object without asking whether it still
    // exists.
    if (tween.isBound && !tween.bound) tween.ended = true;
    if (!tween.ended && !tween.paused && tween.startedIn < Time::Steps()) tween.Advance();
  }
  std::erase_if(tweens->inOrder, [](const auto& tween) {
    // The id goes first, so byId holds no pointer to a destroyed tween.
    if (tween->ended) tweens->byId.erase(tween->id);
    return tween->ended;
  });
}

int Tween::Count() { return static_cast<int>(tweens->inOrder.size()); }

void Tween::CallFor(Component* caller, const Action<>& operation, float seconds, float every) {
  Tween& tween = Call(seconds, operation, caller->gameObject);
  tween.caller = caller;
  // With 0 the call runs once; above 0 it repeats at this interval after the first wait.
  tween.every = every;
}

void Tween::CancelFor(const Component* caller, const Action<>* operation) {
  for (const auto& tween : tweens->inOrder) {
    // Without an operation, all calls of this component end.
    if (tween->caller == caller && (!operation || tween->onComplete == *operation)) tween->ended = true;
  }
}
