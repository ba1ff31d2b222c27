/*
 * Crossfades the background music between two audio sources. The methods for the single occasions
 * pick clip and volume and end in Play, which fades the current source out, flips toggle and
 * starts the clip on the other source a little later. prevClip remembers the clip that was
 * started, or the one that waits while music is off, so asking for it again changes nothing.
 */
#include "ui/audio/BgMusicManager.h"

#include "core/storage/QivSetting.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/base/Random.h"
#include "engine/world/Tween.h"
#include "ui/lookups/ResourceLoader.h"

COMPONENT(BgMusicManager, Component) { FIELDS(menuMusic, mapMusic, winClips, s1, s2, useEstimatedTime); }

void BgMusicManager::PlayMenuClip() {
  if (SeasonalPackManager::IsChristmas()) return PlayChristmasClip();
  Play(menuMusic, 0.3f, FADE_TIME);
}
void BgMusicManager::PlayMapClip() {
  if (SeasonalPackManager::IsChristmas()) return PlayChristmasClip();
  Play(mapMusic, 0.3f, FADE_TIME);
}
void BgMusicManager::PlayChristmasClip() { Play(ResourceLoader::Instance()->GetAudio("Xmas", true), 0.5f, FADE_TIME); }
void BgMusicManager::PlayDavaduzavClip() {
  Play(ResourceLoader::Instance()->GetAudio("bonusLevel", true), 0.5f, FADE_TIME);
}

void BgMusicManager::PlayGameClip(const Ref<AudioClip>& clip, float volume) {
  if (!clip) return QivLog::Error("Asking me to play null game clip");
  Play(clip, volume, FADE_TIME);
}

void BgMusicManager::PlayWinClip() {
  if (!winClips.empty()) Play(winClips[Random::Range(0, winClips.Count())], 0.5f, 1);
}

void BgMusicManager::Play(const Ref<AudioClip>& clip, float targetVolume, float time) {
  if (!HasInstance() || !clip || clip == prevClip) return;
  if (!QivSetting::HasUserSetting() || !QivSetting::Instance()->userSetting->musicOn) {
    // The clip is only laid ready, so that MusicSettingChanged can start it once music is on.
    prevClip = clip;
    Current()->SetClip(clip);
    return;
  }
  // Stays null until start runs, so a cancelled start leaves no clip behind that Play would take
  // for running.
  prevClip = nullptr;
  for (int* running : {&volUpTween, &volDownTween, &delayTween}) Tween::Cancel(std::exchange(*running, 0));
  const Ref<QivAudioSource> outgoing = Current();
  toggle = !toggle;
  volDownTween = Fade(outgoing, 0, 0.7f * time);
  const auto start = [this, clip, targetVolume, time] {
    const Ref<QivAudioSource>& player = Current();
    player->SetClip(clip);
    player->SetVolume(0);
    prevClip = clip;
    player->Play();
    volUpTween = Fade(player, targetVolume, 0.8f * time);
  };
  // With time 1 the old clip fades until 0.7, while the new one starts at 0.25 and is full at
  // 1.05, so both sound for 0.45.
  delayTween = Tween::Call(0.25f * time, start, gameObject).RealTime(useEstimatedTime);
}

int BgMusicManager::Fade(const Ref<QivAudioSource>& player, float to, float time) {
  return Tween::Value(
             player->Volume(), to, time, [player](float volume) { player->SetVolume(volume); }, gameObject)
      .RealTime(useEstimatedTime);
}

void BgMusicManager::MusicSettingChanged(bool musicOn) {
  // Both sources stop, as two may play during a fade; only the current one goes on.
  Mute();
  if (musicOn) Current()->Play();
}

void BgMusicManager::Mute() {
  s1->Stop();
  s2->Stop();
}

void BgMusicManager::UnMute() {
  MusicSettingChanged(QivSetting::HasUserSetting() && QivSetting::Instance()->userSetting->musicOn);
}
