#pragma once

#include "core/QivSingleton.h"
#include "ui/audio/QivAudioSource.h"

// Sources for overlapping effects: one that has fallen silent is taken again, a new one is made when all are busy.
class SoundPool {
 public:
  Ref<QivAudioSource> mySource;  // the template of the others, and the source of one-shots

  List<Ref<AudioSource>> audioSources;

 protected:
  // Whether the player wants to hear sounds.
  bool CanPlay() const;
  Ref<AudioSource> GetSource(GameObject& owner);
  void Add(GameObject& owner);
};

// What the two sound-effect players share; Manager is the kind of singleton that each of them is.
template <class Manager>
class SoundPlayer : public Manager, public SoundPool {
 public:
  bool CanPlaySound() const { return CanPlay(); }

  void CreatePlayAudioObject(const Ref<AudioClip>& clip, float volume = 1, bool loop = false) {
    if (!CanPlaySound() || !clip) return;
    const Ref<AudioSource> source = GetSource(*this->gameObject);
    source->clip = clip;
    source->volume = volume;
    source->loop = loop;
    source->Play();
  }

  // A clip out of one of its groups. Silent while there is no such player.
  template <class Group>
  static void PlayClip(Ref<AudioClip> Group::*clip, float volume = 1) {
    if (!Manager::HasInstance()) return;
    const auto player = Manager::Instance();
    player->CreatePlayAudioObject(player->GroupOf(clip).*clip, volume);
  }

  void PlayOneShot(const Ref<AudioClip>& clip, float volume) {
    if (CanPlaySound()) mySource->PlayOneShot(clip, volume);
  }

  // Nothing in the game calls this yet.
  static auto GetInstance() { return Manager::Instance(); }
};
