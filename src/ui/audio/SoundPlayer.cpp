/*
 * Lends out idle audio sources and copies the template's object when all are busy; nothing here
 * shrinks the pool.
 */
#include "ui/audio/SoundPlayer.h"

#include "core/storage/QivSetting.h"

bool SoundPool::CanPlay() const {
  return mySource && QivSetting::HasUserSetting() && QivSetting::Instance()->userSetting->soundOn;
}

void SoundPool::Add(GameObject& owner) {
  GameObject* copy = GameObject::Copy(*mySource->gameObject, &owner);
  copy->SetActive(true);
  audioSources.push_back(copy->Get<AudioSource>());
}

// Callers check CanPlay first, because Add needs mySource to copy from.
Ref<AudioSource> SoundPool::GetSource(GameObject& owner) {
  for (const Ref<AudioSource>& source : audioSources) {
    if (!source->IsPlaying()) return source;
  }
  Add(owner);
  return audioSources[audioSources.Count() - 1];
}
