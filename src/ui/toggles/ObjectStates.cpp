/*
 * Switches objects on and off, at once, after a delay or along with a panel's movement, and ends
 * an object's life after a set time. ToggleObjects and ManageObjectState act when Set is called,
 * while DelayedEnable and SelfDestroy start timers as their own object is enabled. Empty entries
 * in the lists are skipped.
 */
#include "ui/toggles/ObjectStates.h"

#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"
#include "ui/panels/TweenMe.h"

namespace {

void Switch(const List<Ref<GameObject>>& objects, bool on) {
  for (const Ref<GameObject>& object : objects) {
    if (object) object->SetActive(on);
  }
}

}  // namespace

COMPONENT(ToggleObjects, Component) {
  FIELDS(toEnable, toDisable);
  OPERATIONS(Set);
}

// Panels leave and return with their own movement.
void ToggleObjects::Set(bool value) {
  Switch(toEnable, value);
  for (const Ref<GameObject>& object : toDisable) {
    if (!object) continue;
    const Ref<TweenMe> panel = object->Get<TweenMe>();
    if (!panel) {
      object->SetActive(!value);
    } else if (value) {
      // Switching off is left to the callback of Close; the object may be gone by then, hence the
      // second test.
      panel->Close([object] {
        if (object) object->SetActive(false);
      });
    } else {
      panel->Show();
    }
  }
}

COMPONENT(ManageObjectState, Component) { FIELDS(enableObjects, disableObjects); }

void ManageObjectState::Set(bool value) {
  Switch(enableObjects, value);
  Switch(disableObjects, !value);
}

COMPONENT(DelayedEnable, Component) { FIELDS(delay, toEnable, useUnscaledTime, useTweenTimer); }

void DelayedEnable::Set(bool value) { Switch(toEnable, value); }

void DelayedEnable::OnEnabled() {
  // Off first, so that each enabling goes through the whole delay again.
  Set(false);
  if (useTweenTimer) {
    myTween = Tween::Call(
                  delay, [this] { Set(true); }, gameObject)
                  .RealTime(useUnscaledTime);
  } else {
    StartTask(EnableLater());
  }
}

void DelayedEnable::OnDisabled() {
  // Stops whichever timer is waiting, or the objects would still come on after this one has gone
  // off.
  Tween::Cancel(std::exchange(myTween, 0));
  StopTasks();
  Set(false);
}

Task<> DelayedEnable::EnableLater() {
  co_await Seconds(delay);
  Set(true);
}

COMPONENT(CallVantixActions, Component) { FIELDS(eventList); }

COMPONENT(SelfDestroy, Component) { FIELDS(life, killType); }

// Stores the values for the next KickOff and starts no timer itself.
void SelfDestroy::Initialize(float lifetime, KillType type) {
  life = lifetime;
  killType = type;
}

void SelfDestroy::OnStarted() {
  isStarted = true;
  KickOff();
}

void SelfDestroy::OnEnabled() {
  // The first enabling comes before OnStarted, which starts that timer; without the test it would
  // be started twice.
  if (isStarted) KickOff();
}

void SelfDestroy::KickOff() {
  switch (killType) {
    case KillType::DESTROY:
      return gameObject->Destroy(life);
    case KillType::DEACTIVATE:
      return CallLater(this, &SelfDestroy::DeActivateMe, life);
  }
}

void SelfDestroy::DeActivateMe() { gameObject->SetActive(false); }
