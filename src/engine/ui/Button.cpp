/*
 * Derives the look of a widget from its switches and the pointer, and raises a button's event on a
 * click. Pointer events only set flags; CurrentState combines these with IsInteractable, and
 * OnLateFrame calls Show when the result differs from what is shown. Enabling and disabling call
 * Show at once, without a fade.
 */
#include "engine/ui/Button.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"

void Selectable::Colors::Describe(Members<Colors>& members) {
  members("normal", &Colors::normal);
  members("pressed", &Colors::pressed);
  members("disabled", &Colors::disabled);
  members("fadeDuration", &Colors::fadeDuration);
}

void Selectable::Sprites::Describe(Members<Sprites>& members) {
  members("pressed", &Sprites::pressed);
  members("disabled", &Sprites::disabled);
}

void Selectable::Triggers::Describe(Members<Triggers>& members) {
  members("normal", &Triggers::normal);
  members("pressed", &Triggers::pressed);
  members("disabled", &Triggers::disabled);
}

void Selectable::Describe(Members<Selectable>& members) {
  members.Inherit<Component>();
  FIELDS(interactable, transition, targetGraphic, colors, sprites, triggers);
  OPERATIONS(SetInteractable);
}

bool Selectable::IsInteractable() const {
  return interactable && !IsResting() && CanvasGroup::IsInteractable(*gameObject);
}

// A later call replaces the earlier one, even when it ends sooner.
void Selectable::Rest(double seconds) { restsUntil = Time::Real() + seconds; }
bool Selectable::IsResting() const { return Time::Real() < restsUntil; }

// A press starts inside by itself, whether or not an enter event came first.
void Selectable::OnPointerDown(PointerEvent&) { pressed = inside = true; }
void Selectable::OnPointerUp(PointerEvent&) { pressed = false; }
void Selectable::OnPointerEnter(PointerEvent&) { inside = true; }
// The press is kept, so a finger that slides off and back shows as pressed again.
void Selectable::OnPointerExit(PointerEvent&) { inside = false; }

void Selectable::OnEnabled() {
  // Must come before CurrentState, which would otherwise still answer Disabled.
  restsUntil = 0;
  Show(CurrentState(), true);
}

void Selectable::OnDisabled() {
  // A press that was under way must not show when the widget is enabled again.
  pressed = inside = false;
  Show(State::Normal, true);
}

void Selectable::OnLateFrame() {
  // Asked anew each time because switches, canvas groups and the end of a rest change the state
  // without an event.
  if (const State now = CurrentState(); now != shown) Show(now, false);
}

Selectable::State Selectable::CurrentState() const {
  if (!IsInteractable()) return State::Disabled;
  return pressed && inside ? State::Pressed : State::Normal;
}

void Selectable::Show(State state, bool atOnce) {
  const bool isNew = std::exchange(shown, state) != state;
  const auto choose = [&](const auto& normal, const auto& whilePressed, const auto& disabled) {
    return state == State::Normal ? normal : state == State::Pressed ? whilePressed : disabled;
  };
  const Ref<Graphic> target = targetGraphic ? targetGraphic : gameObject->Get<Graphic>();
  switch (transition) {
    case Transition::None:
      break;
    case Transition::ColorTint:
      // Runs even when the state is the same, so that enabling sets the tint again.
      if (target) {
        target->FadeTint(choose(colors.normal, colors.pressed, colors.disabled), atOnce ? 0 : colors.fadeDuration,
                         true);
      }
      break;
    case Transition::SpriteSwap:
      // Normal clears the override only when it follows another state; one set by other code
      // survives enabling in the normal state.
      if (const auto image = RefCast<Image>(target); image && (isNew || state != State::Normal)) {
        image->overrideSprite = choose(Ref<Sprite>(), sprites.pressed, sprites.disabled);
      }
      break;
    case Transition::Animation:
      // A trigger is set once for each change, not again when the same state is shown.
      if (const auto animator = gameObject->Get<Animator>(); animator && isNew) {
        animator->SetTrigger(choose(triggers.normal, triggers.pressed, triggers.disabled));
      }
      break;
  }
}

COMPONENT(Button, Selectable) { FIELDS(onClick); }

void Button::OnPointerClick(PointerEvent&) {
  // Asks directly instead of reading the shown state, which may lag until the late frame.
  if (IsRunning() && IsInteractable()) onClick.Raise();
}
