/*
 * Two timers that hide objects: one shows a list and hides each entry after a delay, the other
 * hides its own object.
 */
#include "ui/objects/DelayedDisable.h"

#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"

COMPONENT(DelayedDisable, Component) { FIELDS(delay, toDisable); }

void DelayedDisable::OnEnabled() {
  for (const Ref<GameObject>& object : toDisable) {
    if (!object) continue;
    object->SetActive(true);
    Schedule(object);
  }
}

void DelayedDisable::Schedule(const Ref<GameObject>& object) {
  const auto hide = [object] { ScheduleContinue(object); };
  // The call belongs to the object it hides, which is why OnDisabled cancels object by object.
  Tween::Call(delay, hide, object.Get()).RealTime();
}

void DelayedDisable::ScheduleContinue(const Ref<GameObject>& object) { object->SetActive(false); }

void DelayedDisable::OnDisabled() {
  for (const Ref<GameObject>& object : toDisable) {
    if (object) Tween::Cancel(object.Get());
  }
}

COMPONENT(SelfDisable, Component) { FIELDS(time); }

// The call goes on while the object is hidden, until another one takes its place.
void SelfDisable::OnEnabled() {
  // Showing it again restarts the count: with a time of 3, shown at 0 and again at 2, it hides at
  // 5.
  Tween::Cancel(key);
  key = Tween::Call(time, Action<>(this, &SelfDisable::SelfDisableContinue));
}

void SelfDisable::OnDisabled() { Tween::Cancel(gameObject); }

void SelfDisable::SelfDisableContinue() { gameObject->SetActive(false); }
