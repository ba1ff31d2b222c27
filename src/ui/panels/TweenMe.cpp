#include "ui/panels/TweenMe.h"

#include "core/helpers/QivTween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/MovingPanels.h"
#include "engine/world/Tween.h"

COMPONENT(TweenMe, Component) {
  FIELDS(tweenObject, showEffect, scaleDimension, timeIndependent, showTime, closeTime, startPositionCanChange,
         showOnEnable, showDelay, enableTweenType, disableTweenType, startScale, endScale);
  members.Operation("Show", static_cast<void (TweenMe::*)()>(&TweenMe::Show));
  members.Operation("Close", static_cast<void (TweenMe::*)()>(&TweenMe::Close));
  OPERATIONS(CloseDisable);
}

void TweenMe::OnCreated() {
  if (!isInited) Init();
}

void TweenMe::OnEnabled() {
  if (showOnEnable) Show();
}

void TweenMe::OnDisabled() {
  CancelTween();
  isShow = false;
}

void TweenMe::Init() {
  if (isInited) return;
  isInited = true;
  cg = gameObject->Get<CanvasGroup>();
  if (!tweenObject) tweenObject = gameObject;
  if (showEffect == ShowEffect::None) showTime = closeTime = 0;
  if (gameObject->IsRect()) origLocalPos = gameObject->AnchoredPosition();
}

void TweenMe::Show(Action<> onComplete) {
  if (!isInited) {
    Init();
    QivTween::Instance()->DelayFrame([self = Ref<TweenMe>(this), onComplete] {
      if (self) self->Show(onComplete);
    });
    return;
  }
  tweenObject->SetActive(true);
  CancelTween();
  if (showEffect == ShowEffect::None) return onComplete();
  isShow = true;
  tweenId = StartShowing()
                .Delay(showDelay)
                .RealTime(timeIndependent)
                .Ease(enableTweenType)
                .OnComplete(std::move(onComplete))
                .Id();
  MovingPanels::Add(gameObject, *tweenId);
}

void TweenMe::Close(Action<> onClose) {
  if (IsMissing() || (isInited && !tweenObject)) return;
  isShow = false;
  Init();
  CancelTween();
  tweenId = StartClosing().RealTime(timeIndependent).Ease(disableTweenType).OnComplete(std::move(onClose)).Id();
  MovingPanels::Add(gameObject, *tweenId);
}

void TweenMe::CloseDisable() {
  Close([self = Ref<TweenMe>(this)] {
    if (self && self->tweenObject) self->tweenObject->SetActive(false);
  });
}

void TweenMe::CancelTween() {
  if (tweenId) Tween::Cancel(*tweenId);
  tweenId.reset();
}

// A panel leaves by its own width or height.
Vector2 TweenMe::WayOut() const {
  const Vector2 size = gameObject->Size();
  switch (showEffect) {
    case ShowEffect::FromLeft:
      return {-size.x, 0};
    case ShowEffect::FromRight:
      return {size.x, 0};
    case ShowEffect::FromUp:
      return {0, size.y};
    default:
      return {0, -size.y};
  }
}

Tween& TweenMe::StartShowing() {
  switch (showEffect) {
    case ShowEffect::Scale0to1:
      tweenObject->SetLocalScale(GetScale());
      return Tween::Scale(tweenObject.Get(), {1, 1, 1}, showTime);
    case ShowEffect::ScaleCustom:
      tweenObject->SetLocalScale(startScale);
      return Tween::Scale(tweenObject.Get(), endScale, showTime);
    case ShowEffect::Alpha:
      if (cg) cg->alpha = 0;
      return FadeGroup(0, 1, showTime);
    default:
      if (startPositionCanChange) origLocalPos = gameObject->AnchoredPosition();
      startingPos = origLocalPos + WayOut();
      gameObject->SetAnchoredPosition(startingPos);
      return Tween::MoveAnchored(gameObject, origLocalPos, showTime);
  }
}

// Always from the full look, even when the show has not come that far.
Tween& TweenMe::StartClosing() {
  switch (showEffect) {
    case ShowEffect::None:
      return Tween::Call(0, {}, gameObject);
    case ShowEffect::Scale0to1:
      tweenObject->SetLocalScale(1);
      return Tween::Scale(tweenObject.Get(), GetScale(), closeTime);
    case ShowEffect::ScaleCustom:
      tweenObject->SetLocalScale(endScale);
      return Tween::Scale(tweenObject.Get(), startScale, closeTime);
    case ShowEffect::Alpha:
      return FadeGroup(1, 0, closeTime);
    default:
      gameObject->SetAnchoredPosition(origLocalPos);
      return Tween::MoveAnchored(gameObject, startingPos, closeTime);
  }
}

Tween& TweenMe::FadeGroup(float from, float to, float seconds) {
  const auto fade = [group = cg](float alpha) {
    if (group) group->alpha = alpha;
  };
  return Tween::Value(from, to, seconds, fade, gameObject);
}
