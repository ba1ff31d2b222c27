#pragma once

#include "core/QivSingleton.h"

class Button;
class CanvasGroup;

// Small waits and fades that go on when whoever asked for them is hidden, destroyed or left behind with its scene.
class QivTween : public QivSingleton<QivTween> {
 public:
  // The button takes no taps for so many seconds of real time.
  void ButtonInteractable(Ref<Button> button, float time);
  // After seconds of real time.
  void Delay(float delay, Action<> toAct = {});
  // When this step's picture is drawn.
  void DelayFrame(Action<> onComplete = {});

  // One canvas group fades at a time; the one before stays as it is.
  void CrossFadeAlpha(Ref<CanvasGroup> cg, float target, float time);
  void Stop();

  // All active graphics on and below the object.
  static void SetAlpha(const Ref<GameObject>& go, float target);
  static void CrossFadeAlpha(const Ref<GameObject>& go, float target, float animationTime);

  // Nothing in the game calls this yet.
  void DelayEndFrame(Action<> onComplete) { DelayFrame(std::move(onComplete)); }

 private:
  TaskHandle fade;
};
