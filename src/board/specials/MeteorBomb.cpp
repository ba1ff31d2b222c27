/*
 * Copies a meteor prefab once for each target, up and to the left of it, and lets the copies fall
 * one after another. `MeteorBomb` does the launch; each `Meteor` then waits its turn in
 * `DelayedEffect`, flies in `Show`, destroys its object and reports back through the callback it
 * was given.
 */
#include "board/specials/MeteorBomb.h"

#include "board/bubbles/Bubble.h"
#include "engine/world/Tween.h"
#include "ui/audio/BaseManager.h"
#include "ui/audio/QivAudioSource.h"

COMPONENT(Meteor, Component) { FIELDS(easeCurve, audioSource); }

void Meteor::StartEffect(int index, Ref<Bubble> target, Action<Ref<Bubble>> onArrival) {
  StartOwnedTask(DelayedEffect(index, target, onArrival));
}

Task<> Meteor::DelayedEffect(int index, Ref<Bubble> target, Action<Ref<Bubble>> onArrival) {
  // The place in the list sets the wait: index 0 starts without delay, index 2 after 0.6 seconds.
  co_await Seconds(static_cast<float>(index) * 0.3f);
  if (!target) {
    gameObject->Destroy();
    onArrival(nullptr);
    co_return;
  }
  gameObject->SetActive(true);
  // The time grows with the distance along both axes: a start 2.6832 to the side and 5.3664 above
  // gives 8.0496 / 7, about 1.15 seconds.
  const Vector3 way = gameObject->Position() - target->gameObject->Position();
  Show(gameObject, target->gameObject, (std::abs(way.x) + std::abs(way.y)) / 7,
       [object = Ref<GameObject>(gameObject), target, onArrival] {
         object->Destroy();
         BaseManager::PlayClip(&BaseManager::SFXPBoosts::bomb, 1);
         onArrival(target);
       });
}

void Meteor::Show(Ref<GameObject> projectile, Ref<GameObject> destination, float time, Action<> onComplete) {
  if (!destination) return;
  if (audioSource) audioSource->Play();
  // Both ends are read once here, so the meteor does not follow a target that moves during the
  // fall.
  const auto fly = [projectile, sound = audioSource, from = projectile->Position(),
                    to = destination->Position()](float t) {
    // Fades from full volume to two thirds at t = 1.
    if (sound) sound->SetVolume(1 - t / 3);
    projectile->SetPosition(Lerp(from, to, t));
  };
  const auto arrive = [sound = audioSource, onComplete] {
    onComplete();
    if (sound) sound->Stop();
  };
  Tween::Value(0, 1, time, fly, projectile.Get()).Ease(easeCurve).OnComplete(arrive);
}

COMPONENT(MeteorBomb, Component) { FIELDS(meteor); }

void MeteorBomb::StartEffect(List<Ref<Bubble>> targets, Action<Ref<Bubble>> onComplete, Action<> onStart,
                             Action<> OnCompletelyDone) {
  const Vector3 above{-2.6832f, 5.3664f, 0};
  for (int i = 0; i < targets.Count(); i++) {
    const Ref<Bubble> target = targets[static_cast<size_t>(i)];
    // A missing target still gets a meteor, placed over the bomb itself, so that its turn comes
    // and its callback runs.
    const Vector3 base = target ? target->gameObject->Position() : gameObject->Position();
    const bool isLast = i + 1 == targets.Count();
    GameObject::Copy(*meteor, base + above, {})
        ->Get<Meteor>()
        ->StartEffect(i, target, [isLast, onComplete, OnCompletelyDone](Ref<Bubble> reached) {
          if (reached) onComplete(reached);
          if (isLast) OnCompletelyDone();
        });
  }
  onStart();
  // With no targets no meteor exists to report the end, so it is reported here.
  if (targets.empty()) OnCompletelyDone();
}
