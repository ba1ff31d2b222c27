/*
 * Ties sounds to objects that are switched on and off. Panel and button sounds go through
 * BaseManager and are left out while there is none; the other components drive an AudioSource
 * directly. Delayed sounds hang on tweens whose ids are kept, so that disabling the object can
 * cancel them.
 */
#include "ui/audio/PanelSounds.h"

#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"
#include "ui/audio/BaseManager.h"

COMPONENT(PlayPlaneSound, Component) { OPERATIONS(PlayPlaneOpen); }

void PlayPlaneSound::OnEnabled() {
  canPlayOpen = true;
  tweenId = Tween::Call(0.1f, {this, &PlayPlaneSound::PlayPlaneOpen}, gameObject).RealTime();
}

void PlayPlaneSound::PlayPlaneOpen() {
  // The manager is checked first, so that the flag is not used up without a sound. After that, one
  // opening sound is let through for each time the panel is enabled.
  if (!BaseManager::HasInstance() || !std::exchange(canPlayOpen, false)) return;
  BaseManager::Instance()->PlaneOpen();
  canPlayClose = true;
}

void PlayPlaneSound::OnDisabled() {
  // A panel hidden after 0.05 s loses its pending call here, and as canPlayClose is still false,
  // it closes silently too.
  Tween::Cancel(std::exchange(tweenId, 0));
  if (BaseManager::HasInstance() && std::exchange(canPlayClose, false)) BaseManager::Instance()->PlaneClose();
}

COMPONENT(ClickSound, Component) { OPERATIONS(PlaySound); }

void ClickSound::PlaySound() {
  if (BaseManager::HasInstance()) BaseManager::Instance()->PlayOneShot(BaseManager::Instance()->sfxUI.button, 1);
}

COMPONENT(PlayAudioOnStart, Component) { FIELDS(delay, useEstimatedTime, fadeTime, source); }

void PlayAudioOnStart::Play() {
  delayTween = Tween::Call(delay, {this, &PlayAudioOnStart::Begin}, gameObject).RealTime(useEstimatedTime);
}

// The clip is set at once but heard only after the delay.
void PlayAudioOnStart::Play(const Ref<AudioClip>& clip) {
  if (!source) source = gameObject->Get<AudioSource>();
  source->clip = clip;
  Play();
}

void PlayAudioOnStart::Begin() {
  if (!source) source = gameObject->Get<AudioSource>();
  if (fadeTime > 0) {
    constexpr float quiet = 0.2f;
    // The volume the source had becomes the goal of the fade: one set to 0.8 drops to 0.2 before
    // it starts and climbs back to 0.8 over fadeTime.
    const float full = std::exchange(source->volume, quiet);
    fadeTween = Tween::Value(
                    quiet, full, fadeTime, [source = source](float volume) { source->volume = volume; }, gameObject)
                    .RealTime(useEstimatedTime);
  }
  source->Play();
}

void PlayAudioOnStart::OnDisabled() {
  Tween::Cancel(std::exchange(delayTween, 0));
  Tween::Cancel(std::exchange(fadeTween, 0));
}

COMPONENT(ToggleAudio, Component) {
  FIELDS(initialValue);
  OPERATIONS(Toggle);
}

void ToggleAudio::OnCreated() {
  myAudio = gameObject->Get<AudioSource>();
  Toggle(initialValue);
}

void ToggleAudio::Toggle(bool on) {
  myAudio->SetEnabled(on);
  // A source that already sounds is not started a second time.
  if (on && !myAudio->IsPlaying()) myAudio->Play();
}
