/*
 * Waits, fades the object in, flies it along a curve and ends in Arrive, which plays the sound,
 * leaves the effect and reports. The action is held in OnReachDestination and taken out by Tell.
 * Both Arrive and OnDisabled call Tell, so whichever comes first runs the action and the other
 * finds nothing left.
 */
#include "rewards/MoveMeManipulated.h"

#include "engine/ui/Canvas.h"
#include "engine/world/Tween.h"
#include "ui/audio/QivAudioSource.h"

COMPONENT(MoveMeManipulated, Component) {
  FIELDS(destination, travelTime, delay, toSpawn, manipulate, showTime, closeTime, destroyOnReach, autoShow);
}

void MoveMeManipulated::OnCreated() {
  group = gameObject->Get<CanvasGroup>();
  sound = gameObject->Get<QivAudioSource>();
}

void MoveMeManipulated::OnEnabled() {
  if (autoShow) Show();
}

void MoveMeManipulated::OnDisabled() {
  Tween::Cancel(gameObject);
  Tell();
  if (destroyOnReach) {
    gameObject->Destroy();
  } else {
    gameObject->SetActive(false);
  }
}

void MoveMeManipulated::Show(Action<> onComplete) { Show(destination->Position(), std::move(onComplete)); }

void MoveMeManipulated::Show(Vector3 destinationPos, Action<> onComplete) {
  gameObject->SetActive(true);
  // A call without an action keeps one that an earlier Show has set and that has not run yet.
  if (onComplete) OnReachDestination = std::move(onComplete);
  if (group) group->alpha = 0;
  const auto fly = [this, destinationPos] {
    Tween::MoveAlong(gameObject, destinationPos + manipulate, destinationPos, destinationPos, travelTime)
        .OnComplete([this] { Arrive(); });
  };
  Tween::Call(
      delay, [this, fly] { Fade(0, 1, showTime, fly); }, gameObject);
}

void MoveMeManipulated::Fade(float from, float to, float seconds, Action<> then) {
  const auto show = [this](float alpha) {
    if (group) group->alpha = alpha;
  };
  Tween::Value(from, to, seconds, show, gameObject).OnComplete(std::move(then));
}

void MoveMeManipulated::Arrive() {
  if (sound) sound->Play();
  if (toSpawn) GameObject::Copy(*toSpawn, gameObject->Position(), Quaternion())->Destroy(3);
  if (destroyOnReach) {
    // Hiding the object after the fade leads to OnDisabled, which does the destroying. The action
    // does not wait for closeTime, since Tell follows as soon as the fade has been started.
    Fade(1, 0, closeTime, [this] { gameObject->SetActive(false); });
  } else {
    gameObject->SetActive(false);
  }
  Tell();
}
