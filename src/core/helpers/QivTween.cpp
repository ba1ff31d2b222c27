/*
 * Runs waits and fades as tasks that hold their own copies of what they need, so the caller may be
 * gone before they end. Only the canvas group fade is kept in a handle, and Stop ends just that
 * one.
 */
#include "core/helpers/QivTween.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"

namespace {

Task<> CallAfter(float seconds, Action<> toAct) {
  co_await RealSeconds(seconds);
  toAct();
}

Task<> CallAtEndOfFrame(Action<> onComplete) {
  co_await EndOfFrame();
  onComplete();
}

Task<> Fade(Ref<CanvasGroup> cg, float target, float seconds) {
  const double start = Time::Game();
  const float startAlpha = cg->alpha;
  do {
    const double passed = Time::Game() - start;
    cg->alpha = passed < seconds ? Lerp(startAlpha, target, static_cast<float>(passed / seconds)) : target;
    // The group may be destroyed during this wait, so it is checked before its alpha is read
    // again.
    co_await NextFrame();
  } while (cg && cg->alpha != target);
}

}  // namespace

void QivTween::ButtonInteractable(Ref<Button> button, float time) {
  if (button && time > 0) button->Rest(time);
}

void QivTween::Delay(float delay, Action<> toAct) { StartTask(CallAfter(delay, std::move(toAct))); }

void QivTween::DelayFrame(Action<> onComplete) { StartTask(CallAtEndOfFrame(std::move(onComplete))); }

void QivTween::CrossFadeAlpha(Ref<CanvasGroup> cg, float target, float time) {
  if (!cg) return;
  // Two running fades would both write alpha. A missing group returns earlier and leaves the
  // current fade running.
  Stop();
  fade = StartTask(Fade(cg, target, time));
}

void QivTween::Stop() { fade.Stop(); }

void QivTween::SetAlpha(const Ref<GameObject>& go, float target) {
  for (const Ref<Graphic>& graphic : go->GetAllBelow<Graphic>()) graphic->color.a = target;
}

void QivTween::CrossFadeAlpha(const Ref<GameObject>& go, float target, float animationTime) {
  for (const Ref<Graphic>& graphic : go->GetAllBelow<Graphic>()) graphic->FadeAlpha(target, animationTime);
}
