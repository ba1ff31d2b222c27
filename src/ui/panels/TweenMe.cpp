/*
 * Moves, scales or fades a panel in and out by one tween at a time, whose id is kept in tweenId.
 * Show and Close both cancel the running tween and ask Move for a new one, which starts from the
 * present state. PutOutside sets the hidden state at once where no movement should lead there.
 * Init has to come before either, as it finds the group, the object to scale and the resting
 * place.
 */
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
  // An object that was inactive may be shown before OnCreated has run. The movement then waits a
  // frame, and the reference is tested because the component can be gone by that time.
  if (!isInited) {
    Init();
    QivTween::Instance()->DelayFrame([self = Ref<TweenMe>(this), onComplete] {
      if (self) self->Show(onComplete);
    });
    return;
  }
  tweenObject->SetActive(true);
  // Has to be asked before CancelTween, which forgets the id. A panel caught while closing turns
  // round where it is; any other starts from its hidden state.
  const bool isOnItsWay = tweenId && Tween::IsRunning(*tweenId);
  CancelTween();
  // Without an effect the action runs at once, with no tween and no delay.
  if (showEffect == ShowEffect::None) return onComplete();
  isShow = true;
  if (!isOnItsWay) PutOutside();
  tweenId = Move(true)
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
  // Close may be the first call of all, and the movement needs what Init looks up.
  Init();
  CancelTween();
  if (!gameObject->IsActiveInTree()) PutOutside();  // nobody sees it leave
  tweenId = Move(false).RealTime(timeIndependent).Ease(disableTweenType).OnComplete(std::move(onClose)).Id();
  MovingPanels::Add(gameObject, *tweenId);
}

void TweenMe::CloseDisable() {
  // The object is switched off only after the movement, and only if the component and its target
  // still exist then.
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
    // FromBottom comes here: the way out leads down by the panel's own height.
    default:
      return {0, -size.y};
  }
}

void TweenMe::PutOutside() {
  switch (showEffect) {
    case ShowEffect::None:
      return;
    case ShowEffect::Scale0to1:
      return tweenObject->SetLocalScale(GetScale());
    case ShowEffect::ScaleCustom:
      return tweenObject->SetLocalScale(startScale);
    case ShowEffect::Alpha:
      if (cg) cg->alpha = 0;
      return;
    default:
      if (startPositionCanChange) origLocalPos = gameObject->AnchoredPosition();
      // Counted from the resting place, not from the present one, so with a fixed resting place
      // repeated calls do not add up. A panel 300 wide that rests at x 20 waits at -280 for
      // FromLeft.
      gameObject->SetAnchoredPosition(origLocalPos + WayOut());
  }
}

// From where it stands: whatever turns round on its way would flash up otherwise.
Tween& TweenMe::Move(bool in) {
  const float seconds = in ? showTime : closeTime;
  switch (showEffect) {
    case ShowEffect::None:
      // An empty call of no length still gives Close a tween to hang its action on.
      return Tween::Call(0, {}, gameObject);
    case ShowEffect::Scale0to1:
      return Tween::Scale(tweenObject.Get(), in ? Vector3::One() : GetScale(), seconds);
    case ShowEffect::ScaleCustom:
      return Tween::Scale(tweenObject.Get(), in ? endScale : startScale, seconds);
    case ShowEffect::Alpha: {
      const auto fade = [group = cg](float alpha) {
        // Without a group nothing is faded, but the tween runs its full time and the action still
        // follows.
        if (group) group->alpha = alpha;
      };
      // Closing at alpha 0.6 fades from 0.6 to 0, and still takes the whole closeTime.
      return Tween::Value(cg ? cg->alpha : 0, in ? 1.0f : 0.0f, seconds, fade, gameObject);
    }
    default:
      return Tween::MoveAnchored(gameObject, in ? origLocalPos : origLocalPos + WayOut(), seconds);
  }
}
