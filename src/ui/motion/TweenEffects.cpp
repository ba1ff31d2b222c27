/*
 * Three separate effects over time: a volume fade on the real clock, particles drawn to a target
 * on the game clock, and an image that fades out. The first two keep a start time and a flag, and
 * their OnFrame does nothing while the flag is off.
 */
#include "ui/motion/TweenEffects.h"

#include "engine/ui/Image.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"
#include "ui/audio/QivAudioSource.h"

COMPONENT(TweenVolume, Component) { FIELDS(audioSource); }

void TweenVolume::StartTween(float from, float to, float seconds) {
  if (!audioSource) audioSource = gameObject->Get<QivAudioSource>();
  audioSource->SetVolume(from);
  first = from;
  last = to;
  duration = seconds;
  startTime = Time::Real();
  isTweening = true;
}

void TweenVolume::OnFrame() {
  if (!isTweening) return;
  const auto passed = static_cast<float>(Time::Real() - startTime);
  // Settled before the volume is set, so the last frame gives exactly the final value, and a
  // duration of 0 never reaches the division.
  isTweening = passed < duration;
  audioSource->SetVolume(isTweening ? Lerp(first, last, passed / duration) : last);
}

COMPONENT(TweenParticle, Component) {
  FIELDS(target, duration, ps);
  // The cast picks the overload without arguments.
  members.Operation("Tween", static_cast<void (TweenParticle::*)()>(&TweenParticle::Tween));
}

void TweenParticle::Tween() {
  if (!ps) ps = gameObject->Get<ParticleSystem>();
  startTime = Time::Game();
  isTweening = true;
}

void TweenParticle::Tween(float seconds, Ref<GameObject> towards, Action<> whenDone) {
  duration = seconds;
  target = towards;
  onComplete = std::move(whenDone);
  Tween();
}

void TweenParticle::OnFrame() {
  if (!isTweening) return;
  const auto passed = static_cast<float>(Time::Game() - startTime);
  for (ParticleSystem::Particle& particle : ps->Particles()) {
    // The share applies to where the particle is now, so the pull builds up: shares of 0.1 and
    // then 0.2 leave 0.72 of the way.
    particle.position = Lerp(particle.position, target->Position(), passed);
  }
  if (passed < duration) return;
  // Cleared before the call, so that the callback can start a new tween.
  isTweening = false;
  onComplete();
}

COMPONENT(TweenImageAlpha, Component) { FIELDS(img); }

void TweenImageAlpha::OnCreated() { img = gameObject->Get<Image>(); }

void TweenImageAlpha::OnEnabled() {
  img->color = Color::Black();
  img->tint = Color::White();
  img->FadeAlpha(0, 3);
}
