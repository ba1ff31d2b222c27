/*
 * Flies a pin to a level button, shrinks it on the way and times its sound to the landing.
 */
#include "map/levels/GoldenPin.h"

#include "engine/sound/AudioClip.h"
#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"
#include "ui/audio/BaseManager.h"

COMPONENT(GoldenPin, Component) { FIELDS(pin, particleSystem); }

void GoldenPin::FlyTo(GameObject* button, const Action<>& onLanded) {
  Tween::MoveTo(gameObject, button, FLIGHT_TIME).OnComplete(onLanded);
  // Shrinking starts after one second and takes another, so it ends together with the flight of
  // two.
  Tween::Call(1, {this, &GoldenPin::Shrink}, gameObject);
  const auto sounds = BaseManager::Instance();
  const Ref<AudioClip> clip = sounds ? sounds->ingameEffect.goldPinEffectClip : nullptr;
  if (!clip) return;
  // It ends as the pin lands.
  const auto play = [sounds, clip] { sounds->CreatePlayAudioObject(clip); };
  // A clip of 0.5 seconds starts at 1.5; one longer than the flight starts at once.
  Tween::Call(std::max(0.0f, FLIGHT_TIME - clip->Length()), play, gameObject);
}

void GoldenPin::Shrink() {
  Tween::Scale(gameObject, {0.5f, 0.5f, 1}, 1).OnComplete([this] {
    pin->SetActive(false);
    Tween::Call(
        0.5f, [this] { gameObject->Destroy(); }, gameObject);
  });
}
