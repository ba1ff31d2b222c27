#pragma once

#include "engine/sound/AudioSource.h"

// Button sounds and a music track for scenes that stand alone. All play on the object of the scene's listener. No scene
// has one yet.
class SoundController : public Component {
 public:
  static void Describe(Members<SoundController>& members);
  static Ref<SoundController> Instance();

  void PlayMusic(const Ref<AudioClip>& clip);
  void Play_Music() { PlayMusic(m_Music); }
  void PlaySoundOneShot(const Ref<AudioClip>& clip);
  void Play_SoundBack() { PlaySoundOneShot(m_ButtonBack); }
  void Play_SoundClick() { PlaySoundOneShot(m_ButtonClick); }
  void Play_SoundDisable() { PlaySoundOneShot(m_ButtonDisable); }
  void Play_SoundNo() { PlaySoundOneShot(m_ButtonNo); }
  void Play_SoundPause() { PlaySoundOneShot(m_ButtonPause); }
  void Play_SoundPlay() { PlaySoundOneShot(m_ButtonPlay); }
  void Play_SoundTap() { PlaySoundOneShot(m_ButtonTab); }
  void Play_SoundYes() { PlaySoundOneShot(m_ButtonYes); }
  bool IsMusicPlaying() const;

  // Nothing in the game calls these yet.
  void SetMusicVolume(float volume);
  void SetSoundVolume(float volume);

 private:
  void OnCreated() override;
  void OnStarted() override;

  static inline Static<Ref<SoundController>> instance;

  Ref<AudioClip> m_Music, m_ButtonBack, m_ButtonClick, m_ButtonDisable, m_ButtonNo, m_ButtonPause, m_ButtonPlay,
      m_ButtonTab, m_ButtonYes;
  float m_SoundVolume = 1, m_MusicVolume = 1;
};
