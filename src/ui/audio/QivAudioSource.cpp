/*
 * Puts the player's sound and music switches between callers and the AudioSource on the same
 * object. Each start asks CanPlay, which reads the settings afresh, and needs Check to find the
 * source. A switch turned off later does not end a running clip here; that takes a call of Stop.
 */
#include "ui/audio/QivAudioSource.h"

#include "core/QivLog.h"
#include "core/storage/QivSetting.h"
#include "engine/world/GameObject.h"

COMPONENT(QivAudioSource, Component) {
  FIELDS(playOnStart, playOnEnable, binding);
  // Play is overloaded, so the cast has to pick the one without arguments.
  members.Operation("Play", static_cast<void (QivAudioSource::*)()>(&QivAudioSource::Play));
  OPERATIONS(Stop);
}

bool QivAudioSource::CanPlay() const {
  if (!QivSetting::HasUserSetting()) return false;
  const auto& setting = QivSetting::Instance()->userSetting;
  // NONE matches neither side, so a source left at the default binding stays silent.
  return (binding == SOUND && setting->soundOn) || (binding == MUSIC && setting->musicOn);
}

bool QivAudioSource::Check() {
  if (!source) source = gameObject->Get<AudioSource>();
  if (!source) QivLog::Error(gameObject->Name() + " - add AudioSource");
  return static_cast<bool>(source);
}

void QivAudioSource::Play() {
  if (CanPlay() && Check()) source->Play();
}

void QivAudioSource::Play(const Ref<AudioClip>& clip, float volume, bool loop) {
  if (!Check()) return;
  source->clip = clip;
  source->volume = volume;
  source->loop = loop;
  Play();
}

void QivAudioSource::PlayOneShot(const Ref<AudioClip>& clip, float volume) {
  if (CanPlay() && Check()) source->PlayOneShot(clip, volume);
}

void QivAudioSource::Stop() {
  if (source) source->Stop();
}

void QivAudioSource::OnStarted() {
  if (playOnStart) Play();
}

void QivAudioSource::OnEnabled() {
  if (playOnEnable) Play();
}
