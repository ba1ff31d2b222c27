/*
 * Keeps the voices that a source has started and passes each to the mixer, which shares them.
 * Stopping merely sets a flag on the voice, so the mixer can still fade it out after this list has
 * dropped it. Starting also clears out the voices that are over.
 */
#include "engine/sound/AudioSource.h"

#include "engine/sound/Mixer.h"
#include "engine/world/GameObject.h"

namespace {

Static<float, 1.0f> listenerVolume;

}  // namespace

COMPONENT(AudioSource, Component) {
  FIELDS(clip, volume, pitch, loop, playOnActivation, ignoresListenerVolume);
  OPERATIONS(Play, Stop);
}

void AudioSource::OnEnabled() {
  if (playOnActivation && !IsPlaying()) Play();
}

void AudioSource::Play() {
  // One-shots play on. The others are over once flagged, so Start drops them even when the clip is
  // missing.
  for (const auto& voice : voices) {
    if (!voice->oneShot) voice->stopped = true;
  }
  Start(clip, 1, false);
}

void AudioSource::PlayOneShot(const Ref<AudioClip>& once, float share) { Start(once, share, true); }

void AudioSource::Stop() {
  for (const auto& voice : voices) voice->stopped = true;
  voices.clear();
}

bool AudioSource::IsPlaying() const {
  return std::ranges::any_of(voices, [](const auto& voice) { return !voice->IsOver(); });
}

void AudioSource::Start(const Ref<AudioClip>& what, float share, bool oneShot) {
  std::erase_if(voices, [&](const auto& voice) { return voice->IsOver(); });
  if (!what || !IsEnabled() || !gameObject->IsActiveInTree()) return;
  auto voice = std::make_shared<engine::Voice>();
  voice->source = this;
  voice->samples = what->Content();
  voice->share = share;
  voice->oneShot = oneShot;
  // Add reads the source at once for volume and pitch, so the voice has to be complete by now.
  engine::Mixer::Get().Add(voice);
  voices.push_back(std::move(voice));
}

COMPONENT(AudioListener, Component) {}

float AudioListener::Volume() { return listenerVolume; }
void AudioListener::SetVolume(float volume) { listenerVolume = std::clamp(volume, 0.0f, 1.0f); }
