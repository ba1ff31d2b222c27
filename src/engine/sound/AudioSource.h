#pragma once

#include <memory>
#include <vector>

#include "engine/sound/AudioClip.h"
#include "engine/world/Component.h"

namespace engine {
struct Voice;
}

// Plays a clip, and others once over it. Silent while its object is inactive or it is switched off itself; either stops
// what plays. All fields may change while it plays, the clip from the next Play on.
class AudioSource : public Component {
 public:
  static void Describe(Members<AudioSource>& members);

  Ref<AudioClip> clip;
  float volume = 1;
  float pitch = 1;  // 2 is twice as fast and an octave higher
  bool loop = false;
  bool playOnActivation = false;
  bool ignoresListenerVolume = false;

  // From the beginning, in place of what the last Play has started. A missing clip plays nothing.
  void Play();
  void PlayOneShot(const Ref<AudioClip>& once, float share = 1);
  void Stop();
  // Turns false by itself at the end of the last clip, by the real clock of the steps and without any device.
  bool IsPlaying() const;

 private:
  void OnEnabled() override;
  void OnDisabled() override { Stop(); }

  void Start(const Ref<AudioClip>& what, float share, bool oneShot);

  std::vector<std::shared_ptr<engine::Voice>> voices;
};

// The ear of the scene. Its volume holds for all sources that don't ignore it.
class AudioListener : public Component {
 public:
  static void Describe(Members<AudioListener>& members);
  static float Volume();
  static void SetVolume(float volume);
};
