#include "ui/effects/ShakeEffect.h"

#include "engine/base/Random.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

Vector3 RandomInSphere() {
  while (true) {
    const float x = Random::Range(-1.0f, 1.0f), y = Random::Range(-1.0f, 1.0f), z = Random::Range(-1.0f, 1.0f);
    if (const Vector3 point{x, y, z}; point.SquaredLength() <= 1) return point;
  }
}

COMPONENT(ShakeEffect, Component) { FIELDS(duration, magnitude, shakeObj); }

// Goes on while the objects are hidden, so that they always come back to their places.
void ShakeEffect::Shake() {
  if (!shaking) StartOwnedTask(Shake(shakeObj, duration, magnitude));
}

// The objects jitter around the middle of their parents, all in the same way.
Task<> ShakeEffect::Shake(List<Ref<GameObject>> objects, float seconds, float strength) {
  shaking = true;
  List<Vector3> rest;
  for (const auto& object : objects) rest.push_back(object->LocalPosition());
  for (float elapsed = 0; elapsed < seconds; elapsed += Time::Delta()) {
    const float x = Random::Range(-1.0f, 1.0f) * strength;
    const float y = Random::Range(-1.0f, 1.0f) * strength;
    for (size_t i = 0; i < objects.size(); i++) objects[i]->SetLocalPosition({x, y, rest[i].z});
    co_await NextFrame();
  }
  for (size_t i = 0; i < objects.size(); i++) objects[i]->SetLocalPosition(rest[i]);
  shaking = false;
}

COMPONENT(ShakeEffectUI, Component) { FIELDS(shake, factor); }

void ShakeEffectUI::OnCreated() { startPosition = gameObject->AnchoredPosition3D(); }

void ShakeEffectUI::OnFrame() {
  if (shake) gameObject->SetAnchoredPosition3D(startPosition + RandomInSphere() * factor);
}
