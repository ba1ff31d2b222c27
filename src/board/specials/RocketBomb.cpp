/*
 * Sends rockets that already exist, one to each target and all at once, along a curve that keeps
 * up with a moving target. `RocketBomb` pairs rockets and targets by index; `Rocket::StartEffect`
 * picks the bend and the flight time, and `Show` runs the tween whose end destroys the rocket and
 * reports the target.
 */
#include "board/specials/RocketBomb.h"

#include "board/bubbles/Bubble.h"
#include "engine/world/Tween.h"
#include "ui/audio/QivAudioSource.h"

COMPONENT(Rocket, Component) { FIELDS(easeCurve, audioSource); }

void Rocket::StartEffect(Ref<Bubble> target, Action<Ref<Bubble>> onArrival, bool /*lastRocket*/) {
  const Vector3 way = gameObject->Position() - target->gameObject->Position();
  const float dx = std::abs(way.x), dy = std::abs(way.y);
  // A mostly sideways flight bends upwards and a mostly vertical one to the right, so the curve
  // shows in both.
  manipulate = dx > dy ? Vector3::Up() : Vector3::Right();
  gameObject->SetActive(true);
  gameObject->SetParent(nullptr);
  // A third of the distance, held within limits: 3 units take 1 second, 1.2 units 0.6 instead of
  // 0.4, and 6 units 1.1 instead of 2.
  Show(gameObject, target->gameObject, std::clamp((dx + dy) / 3, 0.6f, 1.1f),
       [object = Ref<GameObject>(gameObject), target, onArrival] {
         object->Destroy();
         onArrival(target);
       });
}

void Rocket::Show(Ref<GameObject> projectile, Ref<GameObject> destination, float time, Action<> onComplete) {
  if (!destination) return;
  if (audioSource) audioSource->Play();
  const Vector2 from(projectile->Position());
  Vector2 to(destination->Position());
  const auto fly = [projectile, destination, sound = audioSource, from, to, bend = manipulate](float t) mutable {
    // Once the target is gone, `to` keeps its last known place and the rocket finishes its flight
    // there.
    if (destination) to = Vector2(destination->Position());
    if (sound) sound->SetVolume((1 - t / 2) * 0.6f);
    const Vector3 place = Bezier(from, from, to + Vector2(bend), to, t);
    // The heading is the step from the old place to the new one, so this must come before
    // `SetPosition`. A step of no length, as at the start, leaves the heading alone.
    const Vector2 ahead(place - projectile->Position());
    if (ahead.SquaredLength() > 0) projectile->SetUp(ahead);
    // The size goes from 0.54 at t = 0 to its peak of 0.7 at t = 0.4 and down to 0.34 at t = 1.
    projectile->SetLocalScale(0.7f - (0.4f - t) * (0.4f - t));
    projectile->SetPosition({place.x, place.y, 0});
  };
  const auto arrive = [sound = audioSource, onComplete] {
    onComplete();
    if (sound) sound->Stop();
  };
  Tween::Value(0, 1, time, fly, projectile.Get()).Ease(easeCurve).OnComplete(arrive);
}

COMPONENT(RocketBomb, Component) { FIELDS(rocket); }

void RocketBomb::StartEffect(List<Ref<Bubble>> targets, Action<Ref<Bubble>> onComplete, Action<> onStart,
                             Action<> OnCompletelyDone) {
  for (size_t i = 0; i < targets.size(); i++) {
    const bool isLast = i + 1 == targets.size();
    // `rocket` must hold at least as many entries as there are targets.
    rocket[i]->StartEffect(
        targets[i],
        [isLast, onComplete, OnCompletelyDone](Ref<Bubble> reached) {
          onComplete(reached);
          if (isLast) OnCompletelyDone();
        },
        isLast);
  }
  onStart();
  if (targets.empty()) OnCompletelyDone();
}
