#pragma once

#include "core/QivSingleton.h"
#include "ui/audio/QivAudioSource.h"

// The music in the background. Two players take turns: the old track fades out while the new one rises from silence.
// With the music switched off, requests only remember the track that the present screen wants. Nothing in the game
// calls PlayDavaduzavClip yet.
class BgMusicManager : public QivSingletonSafe<BgMusicManager> {
 public:
  static void Describe(Members<BgMusicManager>& members);
  static constexpr float FADE_TIME = 2.5f;

  void PlayMenuClip();
  void PlayMapClip();
  void PlayChristmasClip();
  void PlayDavaduzavClip();
  void PlayGameClip(const Ref<AudioClip>& clip, float volume);
  void PlayWinClip();
  void Play(const Ref<AudioClip>& clip, float targetVolume, float time);

  void MusicSettingChanged(bool musicOn);
  void Mute();
  void UnMute();

  Ref<AudioClip> menuMusic, mapMusic;
  List<Ref<AudioClip>> winClips;
  Ref<QivAudioSource> s1, s2;
  bool useEstimatedTime = true;

 private:
  const Ref<QivAudioSource>& Current() const { return toggle ? s1 : s2; }
  int Fade(const Ref<QivAudioSource>& player, float to, float time);

  bool toggle = false;  // the first player holds the current track
  Ref<AudioClip> prevClip;
  int volUpTween = 0, volDownTween = 0, delayTween = 0;
};
