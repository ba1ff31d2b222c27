/*
 * Changes the width or the height of a panel between two fixed sizes. Show and Hide are the same
 * Resize with the ends exchanged and another easing. With tweenOnEnable the panel unfolds when
 * enabled and folds without animation when disabled, ready for the next time.
 */
#include "ui/panels/TweenSize.h"

#include "engine/world/Tween.h"

COMPONENT(TweenSize, Component) {
  FIELDS(final, start, time, toTween, tweenOnEnable);
  OPERATIONS(ShowAnimated, HideAnimated);
}

void TweenSize::OnCreated() { Initialize(); }

void TweenSize::OnEnabled() {
  if (tweenOnEnable) ShowAnimated();
}

void TweenSize::OnDisabled() {
  if (tweenOnEnable) Hide(false, nullptr);
}

float TweenSize::Show(bool animated, Action<> callback) {
  return Resize(start, final, animated, Easing::Spring, std::move(callback));
}

float TweenSize::Hide(bool animated, Action<> callback) {
  return Resize(final, start, animated, Easing::Linear, std::move(callback));
}

float TweenSize::Resize(int from, int to, bool animated, Easing ease, Action<> callback) {
  // Two tweens at once would both write the size.
  Tween::Cancel(gameObject);
  if (!animated) {
    SetVal(static_cast<float>(to));
    // Without animation the callback has already run when the method returns 0.
    callback();
    return 0;
  }
  const auto resize = [this](float value) { SetVal(value); };
  Tween::Value(static_cast<float>(from), static_cast<float>(to), time, resize, gameObject)
      .RealTime()
      .Ease(ease)
      .OnComplete(std::move(callback));
  return time;
}

void TweenSize::SetVal(float value) {
  // Reads both sides first, so that the other one is written back unchanged.
  Vector2 size = gameObject->SizeDelta();
  (toTween == ToTween::Width ? size.x : size.y) = value;
  gameObject->SetSizeDelta(size);
}

bool TweenSize::IsVisible() const {
  const Vector2 size = gameObject->SizeDelta();
  // Also true during the movement: any size other than start counts, even 1 when start is 0.
  return (toTween == ToTween::Width ? size.x : size.y) != static_cast<float>(start);
}
