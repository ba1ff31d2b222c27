/*
 * Shows the large words of a level and takes them away again after a delay. Combo pairs a random
 * word with the voice clip of the same index, ShowBanner serves both winning and losing, and the
 * gratification text grows and then shrinks. The delayed calls are bound to this component's
 * object, so that its destruction can cancel them together.
 */
#include "play/effects/TextEffects.h"

#include "core/helpers/QivRandom.h"
#include "engine/world/Tween.h"
#include "text/TextStrings.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/panels/TweenMeNonUI.h"
#include "ui/texts/QivText.h"

COMPONENT(TextEffects, Component) {
  FIELDS(comboText, comboCountText, gratificationText, winUIEffect, loseUIEffect, comboEffect, qivAudioSource);
}

namespace {

// Each word has the voice of the same place in the list of clips.
constexpr std::array praises{Localization::ID_EXCELLENT, Localization::ID_FANTASTIC, Localization::ID_WLL_DONE,
                             Localization::ID_AMAZING};

}  // namespace

// Without this, a delayed call could still reach the component after it is gone.
void TextEffects::OnDestroyed() { Tween::Cancel(gameObject); }

// Praise stays rare.
void TextEffects::Combo(int counter) {
  const DateTime now = DateTime::Now();
  // The time is stored just for praise that is shown, so skipped combos don't prolong the wait.
  // With combos at 0, 8 and 13 seconds, the first and third are praised.
  if (now - lastCombo <= TimeSpan::FromSeconds(12)) return;
  lastCombo = now;
  const auto praise = static_cast<size_t>(QivRandom::getRandomIndex(praises));
  comboCountText->Set(std::to_string(counter));
  comboText->Set(TextStrings::Get(praises.at(praise)));
  if (GameAudioManager::HasInstance()) {
    const auto& clips = GameAudioManager::Instance()->ingameEffect.comboClips;
    // The clip list may be shorter than the list of words; a word beyond its end is shown without
    // a voice.
    if (praise < clips.size()) qivAudioSource->PlayOneShot(clips[praise]);
  }
  comboEffect->Get<TweenMeNonUI>()->Show();
  // Runs on real time, so a change in the speed of the game doesn't alter how long the praise
  // stays.
  Tween::Call(2.8f, {this, &TextEffects::ComboContinue}, gameObject).RealTime();
}

void TextEffects::ComboContinue() { comboEffect->Get<TweenMeNonUI>()->CloseDisable(); }

void TextEffects::GameOver(const Action<>& onCompletion) { ShowBanner(loseUIEffect, 2, onCompletion); }

void TextEffects::Win(const Action<>& onCompletion) { ShowBanner(winUIEffect, 3.5f, onCompletion); }

void TextEffects::ShowBanner(const Ref<GameObject>& banner, float seconds, const Action<>& onCompletion) {
  banner->SetActive(true);
  const auto hide = [banner, onCompletion] {
    // The banner is gone before the completion runs, so whatever that opens isn't covered by it.
    banner->SetActive(false);
    onCompletion();
  };
  Tween::Call(seconds, hide, gameObject);
}

void TextEffects::ShowGratifiacation() {
  gratificationText->Set(
      TextStrings::Get(QivRandom::pickRandom(Localization::ID_GRATIFICATION_TEXT1, Localization::ID_GRATIFICATION_TEXT2,
                                             Localization::ID_GRATIFICATION_TEXT3)));
  GameObject* text = gratificationText->gameObject;
  text->SetActive(true);
  // Grows from the scale the text has now, which is zero after an earlier showing has shrunk away.
  Tween::Scale(text, Vector3::One(), 0.25f).Ease(Easing::InBack);
  Tween::Call(1.5f, {this, &TextEffects::ShowGratifiacationContinue}, gameObject);
}

void TextEffects::ShowGratifiacationContinue() {
  // The text is an object of its own and may have been destroyed during the wait.
  if (!gratificationText) return;
  GameObject* text = gratificationText->gameObject;
  Tween::Scale(text, {}, 0.25f).Ease(Easing::OutBack).OnComplete([text = Ref<GameObject>(text)] {
    text->SetActive(false);
  });
}
