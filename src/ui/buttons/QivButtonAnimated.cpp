/*
 * Plays a button's animations and shows a help arrow at its edge. All triggers pass through
 * Animate, which drops them while no animator is running, so callers need not ask whether
 * animations are on. The arrow is made when first needed and afterwards only shown or hidden.
 */
#include "ui/buttons/QivButtonAnimated.h"

#include "core/storage/QivSetting.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"

COMPONENT(QivButtonAnimated, QivButtonInteractable) {
  FIELDS(mode, arrowTemplate, IsHappyOnEnable);
  OPERATIONS(ShowHappy, ShowHelp, HideHelp);
}

void QivButtonAnimated::OnCreated() {
  QivButtonInteractable::OnCreated();
  anim = gameObject->Get<Animator>();
}

void QivButtonAnimated::OnStarted() {
  // Read once at the start, so a later change of the setting does not reach this button. Without
  // animations a colour tint shows the press instead.
  const bool animationOn = QivSetting::Instance()->userSetting->animationOn;
  if (anim) anim->SetEnabled(animationOn);
  if (button) {
    button->transition = animationOn ? Selectable::Transition::Animation : Selectable::Transition::ColorTint;
  }
}

void QivButtonAnimated::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  if (IsHappyOnEnable) ShowHappy();
}

void QivButtonAnimated::Animate(const char* trigger) {
  if (anim && anim->IsRunning()) anim->SetTrigger(trigger);
}

void QivButtonAnimated::ShowHappy() { Animate("Happy"); }

void QivButtonAnimated::ShowHelp(bool animate) {
  if (animate) Animate("Help");
  // With NONE no arrow is made, and the line below has nothing to show.
  if (!helpArrow && mode != Mode::NONE) CreateArrow();
  if (helpArrow) helpArrow->SetActive(true);
}

void QivButtonAnimated::HideHelp() {
  Animate("Normal");
  if (helpArrow) helpArrow->SetActive(false);
}

void QivButtonAnimated::CreateArrow() {
  helpArrow = GameObject::Copy(*arrowTemplate, gameObject);
  helpArrow->SetPivot({0.5f, 1});
  const Vector2 edge{0.5f, mode == Mode::DOWN ? 1.0f : 0.0f};
  helpArrow->SetAnchors(edge, edge);
  // The pivot is the middle of the arrow's top. Pointing up, it hangs from the button's lower
  // edge. Pointing down, it sits at the upper edge, and half a turn about the pivot makes it stand
  // above the button.
  if (mode == Mode::DOWN) helpArrow->SetLocalEuler({0, 0, 180});
}
