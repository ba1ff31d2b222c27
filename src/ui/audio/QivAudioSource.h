#pragma once

#include "engine/sound/AudioSource.h"

// The audio source on its object, played only while the player's switch allows it.
class QivAudioSource : public Component {
 public:
  static void Describe(Members<QivAudioSource>& members);
  enum SettingBinding : int { NONE, MUSIC, SOUND };

  bool playOnStart = false;
  bool playOnEnable = false;
  SettingBinding binding = NONE;
  Ref<AudioSource> source;

  bool CanPlay() const;
  void Play();
  // The three settings are taken over even when nothing may play now.
  void Play(const Ref<AudioClip>& clip, float volume, bool loop);
  void PlayOneShot(const Ref<AudioClip>& clip, float volume = 1);
  void Stop();

  Ref<AudioClip> Clip() const { return source->clip; }
  void SetClip(const Ref<AudioClip>& clip) { source->clip = clip; }
  float Volume() const { return source->volume; }
  void SetVolume(float volume) { source->volume = volume; }

 private:
  void OnCreated() override { Check(); }
  void OnStarted() override;
  void OnEnabled() override;
  // Finds the source when it is missing, and says so when there is none.
  bool Check();
};
