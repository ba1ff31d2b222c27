/*
 * Two messages that appear with a tween and leave after a while. The speech bubble waits a fixed
 * time in a task, while the text effect gets its duration from the caller and reports back once it
 * has closed.
 */
#include "ui/effects/ShortMessages.h"

#include "core/helpers/QivRandom.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Tween.h"
#include "ui/panels/TweenMe.h"
#include "ui/panels/TweenMeNonUI.h"
#include "ui/texts/QivText.h"

COMPONENT(SpeechBubble, Component) {
  FIELDS(tweenMe, emotesSprites, emoteRenderer);
  OPERATIONS(Show, Hide);
}

void SpeechBubble::Show() {
  gameObject->SetActive(true);
  emoteRenderer->sprite = QivRandom::pickRandom(emotesSprites);
  tweenMe->Show();
  StartTask(HideLater());
}

void SpeechBubble::Hide() { tweenMe->CloseDisable(); }

Task<> SpeechBubble::HideLater() {
  co_await Seconds(VISIBLE_DELAY);
  Hide();
}

COMPONENT(CustomTextEffect, Component) { FIELDS(text, tween); }

void CustomTextEffect::Show(std::string shown, float duration, Action<> callback) {
  text->Set(shown);
  tween->gameObject->SetActive(true);
  tween->Show();
  const auto leave = [self = Ref<CustomTextEffect>(this), callback] { self->ShowContinue(callback); };
  Tween::Call(duration, leave, gameObject);
}

void CustomTextEffect::ShowContinue(Action<> callback) {
  // The callback runs while the object is still active, and the object is hidden right after it,
  // even if the callback switched it on again.
  tween->Close([object = Ref<GameObject>(tween->gameObject), callback] {
    callback();
    object->SetActive(false);
  });
}
