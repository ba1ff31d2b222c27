/*
 * Runs a value between two scales and applies it to a size taken once at the start; subclasses
 * choose that size and what follows the end.
 */
#include "ui/motion/PingPongScale.h"

#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"

COMPONENT(PingPongScale, Component) { FIELDS(objectToScale, minScale, maxScale); }

void PingPongScale::OnStarted() {
  // This has to come before BaseSize, which reads objectToScale.
  if (!objectToScale) objectToScale = gameObject;
  // Each share applies to the stored size, not the current one, so shrinking does not add up.
  const auto resize = [object = objectToScale, size = BaseSize()](float share) {
    if (object) object->SetSize(size * share);
  };
  Tween::Value(maxScale, minScale, 0.5f, resize).PingPong(3).OnComplete(Action<>(this, &PingPongScale::OnEnded));
}

void PingPongScale::OnDisabled() { Tween::Cancel(gameObject); }

Vector2 PingPongScale::BaseSize() const { return objectToScale->Size(); }

COMPONENT(PingPongScaling, PingPongScale) { FIELDS(trail); }

void PingPongScaling::OnEnded() {
  if (trail) trail->SetActive(false);
}
