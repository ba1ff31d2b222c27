#pragma once

#include "engine/sound/AudioSource.h"

// Lies on a panel: one sound when it opens, one when it closes, none when it was there for a blink only.
class PlayPlaneSound : public Component {
 public:
  static void Describe(Members<PlayPlaneSound>& members);
  void PlayPlaneOpen();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  bool canPlayOpen = false;
  bool canPlayClose = false;
  int tweenId = 0;
};

// The click of buttons.
class ClickSound : public Component {
 public:
  static void Describe(Members<ClickSound>& members);
  void PlaySound();
};

// Plays when shown, after a delay and with a fade, whatever the player's switches say.
class PlayAudioOnStart : public Component {
 public:
  static void Describe(Members<PlayAudioOnStart>& members);
  void Play();
  void Play(const Ref<AudioClip>& clip);

  float delay = 0;
  bool useEstimatedTime = true;  // goes on while game time stands still
  float fadeTime = 0;
  Ref<AudioSource> source;

 private:
  void OnEnabled() override { Play(); }
  void OnDisabled() override;
  void Begin();

  int delayTween = 0;
  int fadeTween = 0;
};

class ToggleAudio : public Component {
 public:
  static void Describe(Members<ToggleAudio>& members);
  void Toggle(bool on);

  bool initialValue = true;
  Ref<AudioSource> myAudio;

 private:
  void OnCreated() override;
};
