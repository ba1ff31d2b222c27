/*
 * Steers the player's taps by holding a button back, by laying a cut-out over a target and by
 * placing a hand around a centre. Show prepares the overlay, QivUpdate then moves it along with
 * the target, and Reset hides it again. PointingHand works by itself and places its object once
 * for each call of Set.
 */
#include "ui/buttons/Guidance.h"

#include <cmath>
#include <numbers>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "ui/buttons/QivButtonBase.h"

COMPONENT(ButtonEventBinder, Component) { FIELDS(button); }

// The button makes itself tappable whenever it is enabled, so it has to be locked again here.
void ButtonEventBinder::OnStarted() { button->SetInteractable(false); }

// Each call adds its action to those attached before; it does not replace them.
void ButtonEventBinder::BindEvent(const Action<>& onClick, float delay) {
  button->SetInteractable(false);
  const auto appear = [button = button] {
    button->SetInteractable(true);
    button->gameObject->SetActive(true);
  };
  Tween::Call(delay, appear, gameObject).RealTime();
  button->AddOnClick(onClick);
}

COMPONENT(OverlayButtonController, QivUpdater) {
  FIELDS(overlayBg, darkBGOverlay, cutoutMaterial, overlayButton, pointingHand, pointingHand2, anim);
  OPERATIONS(Reset);
}

void OverlayButtonController::Show(Ref<GameObject> destination, const Action<>& onClick, bool reverse) {
  target = destination;
  SetUpdateConfig(0, true);
  overlayBg->material = cutoutMaterial;
  // One tap does two things in order: the caller's action, then whatever listens to the dark
  // background, whose click is raised by hand because the background is switched off below.
  overlayButton->AddOnClick([onClick, dark = darkBGOverlay] {
    onClick();
    dark->onClick.Raise();
  });
  overlayButton->gameObject->SetActive(true);
  // Just one hand shows: the first normally, the second when reversed.
  ShowHands(!reverse, reverse);
  darkBGOverlay->SetEnabled(false);
  anim->SetEnabled(true);
}

void OverlayButtonController::Reset() {
  overlayButton->button->onClick.Clear();
  overlayButton->gameObject->SetActive(false);
  ShowHands(false, false);
  darkBGOverlay->SetEnabled(true);
  overlayBg->material = nullptr;
  target = nullptr;
}

void OverlayButtonController::QivUpdate() {
  // Without a target the overlay stays where it is.
  if (target) gameObject->SetPosition(target->Position());
}

void OverlayButtonController::ShowHands(bool first, bool second) {
  pointingHand->SetActive(first);
  pointingHand2->SetActive(second);
}

COMPONENT(PointingHand, Component) { FIELDS(center); }

void PointingHand::Set(float angle, float radius) { StartTask(Place(angle, radius)); }

// The layout has its final sizes only after some frames.
Task<> PointingHand::Place(float angle, float radius) {
  co_await EndOfFrame();
  co_await EndOfFrame();
  // With the centre at (200, 300), an angle of 90 and a radius of 100, the hand lands at (200,
  // 400). At equal depth its up direction is then (0, -1), towards the centre.
  const float radians = angle * std::numbers::pi_v<float> / 180;
  const Vector3 middle = center->Position();
  const float depth = gameObject->Position().z;
  gameObject->SetPosition({middle.x + std::cos(radians) * radius, middle.y + std::sin(radians) * radius, depth});
  // This reads the new position, so it has to follow the move. A radius of 0 at equal depth would
  // leave no direction to turn to.
  gameObject->SetUp((middle - gameObject->Position()).Normalized());
}
