/*
 * Plays button sounds and a looping track on a limited set of sources beside the scene's listener.
 * Both kinds of sound ask FreeSource for an idle one. The ignoresListenerVolume flag marks music:
 * PlayMusic sets it, and IsMusicPlaying and SetMusicVolume search by it. Sound volume is set on
 * the listener, which flagged sources ignore, so the two volumes stay apart.
 */
#include "ui/audio/SoundController.h"

#include "engine/world/GameObject.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"

namespace {

constexpr int mostSources = 16;
constexpr double quietAfterLoad = 1.5;

// The listener is looked up on each call, since another scene may bring another one. Without a
// listener the list is empty.
List<Ref<AudioSource>> Sources() {
  const Ref<AudioListener> listener = Scenes::FindFirst<AudioListener>();
  return listener ? listener->gameObject->GetAll<AudioSource>() : List<Ref<AudioSource>>();
}

// A silent one, or a new one as long as there are few; none when all are busy or nobody listens.
Ref<AudioSource> FreeSource() {
  const Ref<AudioListener> listener = Scenes::FindFirst<AudioListener>();
  if (!listener) return nullptr;
  const List<Ref<AudioSource>> sources = Sources();
  for (const Ref<AudioSource>& source : sources) {
    if (!source->IsPlaying()) return source;
  }
  // With 15 busy sources a sixteenth is added; with 16 the caller gets null and its sound is
  // dropped.
  return sources.Count() < mostSources ? listener->gameObject->Add<AudioSource>() : nullptr;
}

}  // namespace

COMPONENT(SoundController, Component) {
  FIELDS(m_Music, m_ButtonBack, m_ButtonClick, m_ButtonDisable, m_ButtonNo, m_ButtonPause, m_ButtonPlay, m_ButtonTab,
         m_ButtonYes, m_SoundVolume, m_MusicVolume);
  OPERATIONS(Play_SoundBack, Play_SoundClick, Play_SoundDisable, Play_SoundNo, Play_SoundPause, Play_SoundPlay,
             Play_SoundTap, Play_SoundYes);
}

Ref<SoundController> SoundController::Instance() {
  // Searching here lets callers reach the controller before its OnCreated has run. The result is
  // still null when the scenes hold none.
  if (!*instance) {
    *instance = Scenes::FindFirst<SoundController>();
    if (*instance) (*instance)->gameObject->SurviveSceneLoads();
  }
  return *instance;
}

void SoundController::OnCreated() {
  // Instance() may have stored this very object already, so only a different one counts as a
  // rival. A latecomer destroys its own object and leaves the first in charge.
  if (*instance && *instance != Ref<SoundController>(this)) {
    gameObject->Destroy();
    return;
  }
  *instance = this;
  gameObject->SurviveSceneLoads();
}

void SoundController::OnStarted() {
  // A track that is already running is not joined by a second one.
  if (!IsMusicPlaying()) Play_Music();
}

bool SoundController::IsMusicPlaying() const {
  return std::ranges::any_of(Sources(),
                             [](const auto& source) { return source->ignoresListenerVolume && source->IsPlaying(); });
}

void SoundController::PlayMusic(const Ref<AudioClip>& clip) {
  const Ref<AudioSource> source = FreeSource();
  if (!source) return;
  source->loop = true;
  source->clip = clip;
  source->ignoresListenerVolume = true;
  source->playOnActivation = false;
  source->Play();
}

void SoundController::PlaySoundOneShot(const Ref<AudioClip>& clip) {
  // Sounds asked for just after a scene load are dropped, not postponed: one at 1.2 s is lost, one
  // at 1.5 s is heard.
  if (!clip || Time::RealSinceSceneLoad() < quietAfterLoad) return;
  if (const Ref<AudioSource> source = FreeSource()) source->PlayOneShot(clip);
}

void SoundController::SetMusicVolume(float volume) {
  m_MusicVolume = volume;
  for (const Ref<AudioSource>& source : Sources()) {
    if (source->ignoresListenerVolume) source->volume = volume;
  }
}

void SoundController::SetSoundVolume(float volume) {
  m_SoundVolume = volume;
  AudioListener::SetVolume(volume);
}
