/*
 * Scales or fades an object of the world in and out. Show and Close cancel the object's tweens,
 * then let Move set up the effect, and add easing and the final action to the tween it returns.
 * Both make sure that Init has run, since it finds the sprite and the text that a fade needs.
 */
#include "ui/panels/TweenMeNonUI.h"

#include "core/helpers/QivTween.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/world/Tween.h"

COMPONENT(TweenMeNonUI, Component) {
  FIELDS(showEffect, scaleDimension, timeIndependent, showTime, closeTime, showOnEnable, showDelay, enableTweenType,
         disableTweenType);
  members.Operation("Show", static_cast<void (TweenMeNonUI::*)()>(&TweenMeNonUI::Show));
  members.Operation("Close", static_cast<void (TweenMeNonUI::*)()>(&TweenMeNonUI::Close));
  OPERATIONS(CloseDisable);
}

void TweenMeNonUI::OnCreated() { Init(); }

void TweenMeNonUI::OnEnabled() {
  if (showOnEnable) Show();
}

void TweenMeNonUI::Init() {
  if (isInited) return;
  isInited = true;
  mySprite = gameObject->Get<SpriteRenderer>();
  myMesh = gameObject->Get<WorldText>();
  // With no effect there is nothing to wait for, so both times become 0 whatever was set.
  if (showEffect == ShowEffect::None) showTime = closeTime = 0;
}

void TweenMeNonUI::Show(Action<> onComplete) {
  // When Show comes before OnCreated, the real start is put off by a frame; the reference guards
  // against a component that has gone in between.
  if (!isInited) {
    Init();
    QivTween::Instance()->DelayFrame([self = Ref<TweenMeNonUI>(this), onComplete] {
      if (self) self->Show(onComplete);
    });
    return;
  }
  gameObject->SetActive(true);
  // Stops a closing movement that still runs, which would otherwise work against the new one.
  Tween::Cancel(gameObject);
  Move(true, showTime).Delay(showDelay).Ease(enableTweenType).OnComplete(std::move(onComplete));
}

void TweenMeNonUI::Close(Action<> onClose) {
  if (IsMissing()) return;
  Init();
  Tween::Cancel(gameObject);
  Move(false, closeTime).Ease(disableTweenType).OnComplete(std::move(onClose));
}

void TweenMeNonUI::CloseDisable() {
  // The object is switched off as the last step, so that the closing movement can be seen.
  Close([object = Ref<GameObject>(gameObject)] { object->SetActive(false); });
}

void TweenMeNonUI::SetMyAlpha(float alpha) {
  // Sprite and text are both optional, and only their alpha changes; the colour itself stays.
  if (mySprite) mySprite->color.a = alpha;
  if (myMesh) myMesh->color.a = alpha;
}

// Without an effect nothing moves, and the action follows in the next frame.
Tween& TweenMeNonUI::Move(bool in, float seconds) {
  const float from = in ? 0.0f : 1.0f, to = 1 - from;
  switch (showEffect) {
    case ShowEffect::Scale0to1: {
      const Vector3 full = Vector3::One();
      // Set at once and not left to the tween, so the object does not stand there in full size
      // during showDelay.
      gameObject->SetLocalScale(in ? GetScale() : full);
      return Tween::Scale(gameObject, in ? full : GetScale(), seconds).RealTime(timeIndependent);
    }
    case ShowEffect::Alpha:
      // Hides it before the delay for the same reason.
      if (in) SetMyAlpha(0);
      return Tween::Value(
                 from, to, seconds, [this](float alpha) { SetMyAlpha(alpha); }, gameObject)
          .RealTime(timeIndependent);
    default:
      return Tween::Call(0, {}, gameObject).RealTime(timeIndependent);
  }
}
